import { useCallback, useEffect, useState } from 'react';
import { LoadedEmptyTextInline } from '@/components/feedback/emptyStates';
import { useSheet } from '@/components/hooks/useSheet';
import { SvgIds } from '@/components/icons/Icon';
import { AppTheme } from '@/components/theme';
import type { Invoice } from '@/domain/records/invoice';
import { deleteInvoice, listenToClientInvoices } from '@/features/invoices';
import { InvoiceListItem, InvoiceListItemOptions, InvoicePlaceholder } from '@/features/invoices/views';
import { t } from '@/i18n';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getCompany, isAdmin, selectEmployeesWithOwner } from '@/store/selectors';
import { Tool } from '../../files/FileButtons';
import { SectionHeader } from './SectionHeader';

/** The invoices of a client that the user may see. */
export function ClientInvoices({ clientId }: { clientId: string }) {
  const dispatch = useAppDispatch();
  const navigation = useAppNavigation();
  const { pin, currencyCode } = useAppSelector(getCompany);
  const admin = useAppSelector(isAdmin);
  const employees = useAppSelector(selectEmployeesWithOwner);
  const options = useSheet<Invoice>();
  const [invoices, setInvoices] = useState<Invoice[]>();
  useEffect(() => dispatch(listenToClientInvoices(clientId, setInvoices)), [dispatch, pin, admin, clientId]);

  const open = useCallback(({ id }: Invoice) => navigation.navigate('create-invoice', { id }), [navigation]);
  const create = () => navigation.navigate('create-invoice', { client: clientId });
  return (
    <>
      <SectionHeader title={t('common:invoices')}>
        <Tool icon={SvgIds.plus} accessibilityLabel={t('invoices:create')} onPress={create} />
      </SectionHeader>
      {!invoices && <InvoicePlaceholder isAdmin={admin} />}
      {invoices?.length === 0 && (
        <LoadedEmptyTextInline icon={SvgIds.invoice} title={t('invoice:empty_message')} style={AppTheme.section} />
      )}
      {invoices?.map((invoice) => (
        <InvoiceListItem
          key={invoice.id}
          invoice={invoice}
          currencyCode={currencyCode}
          creator={employees[invoice.createdBy]}
          isAdmin={admin}
          onPress={open}
          onOptionPress={options.open}
        />
      ))}
      <InvoiceListItemOptions
        {...options.modal}
        invoice={options.subject}
        onDelete={(asked) => dispatch(deleteInvoice(asked))}
      />
    </>
  );
}
