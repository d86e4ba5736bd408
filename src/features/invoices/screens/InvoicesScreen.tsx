import { useCallback, useEffect } from 'react';
import { useSharedValue } from 'react-native-reanimated';
import { Screen } from '@/components/drawer/Screen';
import { useSheet } from '@/components/hooks/useSheet';
import { ActionButton } from '@/components/screen/ActionButton';
import { ActionButtonContainer } from '@/components/screen/ActionButtonContainer';
import { HeaderSettingsButton } from '@/components/screen/HeaderSettingsButton';
import type { Invoice } from '@/domain/records/invoice';
import { t } from '@/i18n';
import { getListenersManager, ListenerIds } from '@/services/listeners/listenersManager';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getClients, getCompany, isAdmin, selectEmployeesWithOwner, selectInvoiceList } from '@/store/selectors';
import { InvoiceListItemOptions } from '../list/InvoiceListItemOptions';
import { InvoicesList } from '../list/InvoicesList';
import { listenToInvoices } from '../listeners/invoices';
import { deleteInvoice } from '../operations/invoices';

export function InvoicesScreen() {
  const dispatch = useAppDispatch();
  const navigation = useAppNavigation();
  const { pin, currencyCode } = useAppSelector(getCompany);
  const admin = useAppSelector(isAdmin);
  const invoices = useAppSelector(selectInvoiceList);
  const loaded = useAppSelector((state) => state.invoices.loaded);
  const clients = useAppSelector(getClients);
  const employees = useAppSelector(selectEmployeesWithOwner);
  const scrollY = useSharedValue(0);
  const options = useSheet<Invoice>();

  useEffect(() => {
    dispatch(listenToInvoices());
    // By its id: a refresh replaces it.
    return () => getListenersManager().removeListener(ListenerIds.INVOICES);
  }, [dispatch, pin, admin]);

  const open = useCallback(({ id }: Invoice) => navigation.navigate('create-invoice', { id }), [navigation]);
  const renderSettings = () => (
    <HeaderSettingsButton
      label={t('common:invoice_settings')}
      onPress={() => navigation.navigate('invoice-settings')}
    />
  );
  return (
    <Screen title={t('common:invoices')} renderHeaderRight={admin ? renderSettings : undefined}>
      <InvoicesList
        invoices={invoices}
        loaded={loaded}
        clients={clients}
        employees={employees}
        currencyCode={currencyCode}
        isAdmin={admin}
        scrollY={scrollY}
        onRefresh={() => dispatch(listenToInvoices())}
        onInvoicePress={open}
        onOpenOptions={options.open}
      />
      <ActionButtonContainer scrollY={scrollY}>
        <ActionButton title={t('common:new_invoice')} onPress={() => navigation.navigate('create-invoice')} />
      </ActionButtonContainer>
      <InvoiceListItemOptions
        {...options.modal}
        invoice={options.subject}
        onViewClient={(id) => navigation.navigate('client', { id })}
        onDelete={(asked) => dispatch(deleteInvoice(asked))}
      />
    </Screen>
  );
}
