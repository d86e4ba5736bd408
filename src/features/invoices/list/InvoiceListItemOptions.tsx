import { useAlert } from '@/components/dialogs/alert';
import { useWrite } from '@/components/dialogs/useWrite';
import { type DialogFrame, useIsOpen, withFreshStart } from '@/components/dialogs/withFreshStart';
import { SvgIds } from '@/components/icons/Icon';
import type { OptionsModalOption } from '@/components/pickers/options';
import { OptionsModal } from '@/components/pickers/OptionsModal';
import { confirmDeleteItem } from '@/domain/platform/alerts';
import type { Invoice } from '@/domain/records/invoice';
import { extractError } from '@/domain/utils/errors';
import { useFileTransfer } from '@/components/media/useFileTransfer';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getCompany, hasClientsAccess } from '@/store/selectors';
import { describeNews } from '../news';
import { downloadInvoice } from '../operations/invoices';

interface InvoiceListItemOptionsProps extends DialogFrame {
  invoice?: Invoice;
  onViewClient?: (clientId: string) => void;
  onDelete: (invoice: Invoice) => Promise<void>;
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
  const { busy: loading, write: load } = useWrite();
  const { write } = useWrite();
  if (!invoice) return null;

  const download = async () => {
    const loaded = await load(async () => deliver(await downloadInvoice(invoice, pin)));
    if (loaded?.result && isOpen()) onRequestClose();
  };
  const viewClient = () => {
    onRequestClose();
    onViewClient?.(invoice.client);
  };
  const remove = async () => {
    onRequestClose();
    if (!(await confirmDeleteItem(alert, t))) return;
    const isSent = (error: unknown) => extractError(error) === 'invoice-sent';
    const failure = (error: unknown) => ({
      title: t('invoice:delete_warning_title'),
      message: isSent(error) ? describeNews('sent') : t('errors:common_message'),
    });
    await write(() => onDelete(invoice), { failure });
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
