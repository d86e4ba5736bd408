import { useAlert } from '@/components/dialogs/alert';
import { useWrite } from '@/components/dialogs/useWrite';
import { SvgIds } from '@/components/icons/Icon';
import type { OptionsModalOption } from '@/components/pickers/options';
import { OptionsModal } from '@/components/pickers/OptionsModal';
import { alertCommonError, confirmDeleteItem } from '@/domain/platform/alerts';
import type { Invoice } from '@/domain/records/invoice';
import { useFileTransfer } from '@/features/jobs/views';
import { useIsOpen, withFreshStart } from '@/components/dialogs/withFreshStart';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getCompany, hasClientsAccess } from '@/store/selectors';
import { downloadInvoice } from '../operations/invoices';

interface InvoiceListItemOptionsProps {
  visible: boolean;
  invoice?: Invoice;
  onRequestClose: () => void;
  onViewClient?: (clientId: string) => void;
  /** Tells whether it is gone. */
  onDelete: (invoiceId: string) => Promise<boolean>;
}

export const InvoiceListItemOptions = withFreshStart(function InvoiceListItemOptions(
  props: InvoiceListItemOptionsProps,
) {
  const { visible, invoice, onRequestClose, onViewClient, onDelete } = props;
  const alert = useAlert();
  const isOpen = useIsOpen(visible);
  const { deliver } = useFileTransfer();
  const { pin } = useAppSelector(getCompany);
  const seesClients = useAppSelector(hasClientsAccess);
  const { busy: loading, write } = useWrite();
  if (!invoice) return null;

  const download = () =>
    write(async () => {
      if ((await deliver(await downloadInvoice(invoice, pin))) && isOpen()) onRequestClose();
    });
  const viewClient = () => {
    onRequestClose();
    onViewClient?.(invoice.client);
  };
  const remove = async () => {
    onRequestClose();
    if ((await confirmDeleteItem(alert, t)) && !(await onDelete(invoice.id))) alertCommonError(alert, t);
  };

  const client = { value: 'client', text: t('clients:view'), icon: SvgIds.teamChat, onPress: viewClient };
  const options: OptionsModalOption[] = [
    { value: 'download', text: t('common:download_invoice'), icon: SvgIds.download, loading, onPress: download },
    ...(onViewClient && seesClients ? [client] : []),
    {
      value: 'delete',
      text: t('invoice:delete_warning_title'),
      icon: SvgIds.trash,
      destructive: true,
      onPress: remove,
    },
  ];
  return <OptionsModal visible={visible} onRequestClose={onRequestClose} closeOnPress={false} options={options} />;
});
