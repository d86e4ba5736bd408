import { type NavigationProp, type RouteProp, useNavigation, useRoute } from '@react-navigation/native';
import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { EmptyText } from '@/components/feedback/emptyStates';
import { Spinner } from '@/components/feedback/Spinner';
import { useOnChange } from '@/components/hooks/hooks';
import { SvgIds } from '@/components/icons/Icon';
import { AppHeader } from '@/components/screen/AppHeader';
import { AppTheme, spacing } from '@/components/theme';
import { getClient } from '@/features/jobs';
import { t } from '@/i18n';
import { getListenersManager, ListenerIds } from '@/services/listeners/listenersManager';
import type { Routes } from '@/services/navigation/routes';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getActiveUser, getClients, getCompany, getEmployees, getInvoices, hasInvoicesAccess } from '@/store/selectors';
import { CreateInvoice } from '../editor/CreateInvoice';
import { loadInvoices } from '../listeners/invoices';
import { findUnfinished } from '../operations/editInvoice';
import { openInvoiceSettings, type RememberedSettings } from '../operations/settings';

export function CreateInvoiceScreen() {
  const navigation = useNavigation<NavigationProp<Routes, 'create-invoice'>>();
  const { id, client } = useRoute<RouteProp<Routes, 'create-invoice'>>().params ?? {};
  const isAllowed = useAppSelector(hasInvoicesAccess);
  // The member's own right arrives with the list of members.
  const isRightKnown = useAppSelector(
    (state) => !state.employees.isLoading && (getActiveUser(state).id ?? '') in getEmployees(state),
  );
  const [startedId, setStartedId] = useState<string>();
  // Its editor has gone with the right, and opens what it had stored when that comes back.
  useOnChange(isAllowed, () => setStartedId(undefined));
  const openedId = id === startedId ? undefined : id;
  const title = t(openedId ? 'common:invoice' : 'common:create_invoice');

  // With its id in the address, a reload opens the new invoice again.
  const handleStarted = (started: string) => {
    setStartedId(started);
    navigation.setParams({ id: started });
  };

  if (isAllowed) {
    return <Opening key={openedId ?? client} title={title} id={openedId} clientId={client} onStarted={handleStarted} />;
  }
  return (
    <Notice title={title}>
      {isRightKnown ? <EmptyText svgId={SvgIds.lock} title={t('utils:insufficient_permissions')} /> : spinner}
    </Notice>
  );
}

interface OpeningProps {
  title: string;
  id?: string;
  clientId?: string;
  onStarted: (id: string) => void;
}

/** The editor starts only once it has all that it starts from. */
function Opening({ title, id, clientId, onStarted }: OpeningProps) {
  const settings = useInvoiceSettings();
  const { unfinished, invoice, client, status, retry } = useStart(id, clientId);

  if (status === 'failed') {
    return (
      <Notice title={title}>
        <EmptyText svgId={SvgIds.invoice} title={t('errors:connection_issue')} />
        <ButtonSmall label={t('common:try_again')} onPress={retry} />
      </Notice>
    );
  }
  if (status === 'loading' || !settings) return <Notice title={title}>{spinner}</Notice>;
  if (id && !invoice) {
    return (
      <Notice title={title}>
        <EmptyText svgId={SvgIds.invoice} title={t('invoices:not_found')} />
      </Notice>
    );
  }
  const start = { ...settings, unfinished, invoiceData: invoice, startClient: client };
  return <CreateInvoice {...start} title={title} onStarted={onStarted} />;
}

function useInvoiceSettings(): RememberedSettings | undefined {
  const userId = useAppSelector((state) => getActiveUser(state).id ?? '');
  const [settings, setSettings] = useState<RememberedSettings>();
  useEffect(() => void openInvoiceSettings(userId).then(setSettings), [userId]);
  return settings;
}

/** The invoice to open, or the client of a new one. */
function useStart(id: string | undefined, clientId = '') {
  const dispatch = useAppDispatch();
  const { pin } = useAppSelector(getCompany);
  const userId = useAppSelector((state) => getActiveUser(state).id);
  // What is asked for now may lack the changes that are on their way.
  const [unfinished] = useState(() => (id ? findUnfinished(userId, id) : undefined));
  const stored = useAppSelector((state) => (id ? getInvoices(state).get(id) : undefined));
  const invoice = unfinished?.getState().invoice ?? stored;
  const listed = useAppSelector((state) => getClients(state)[clientId]);
  const [client, setClient] = useState(listed);
  const [status, setStatus] = useState<'loading' | 'failed' | 'ready'>(() => {
    if (unfinished) return 'ready';
    // Without the list's listener the store may hold an older version, which the editor would write back.
    const isHeld = id ? invoice && getListenersManager().listenerExists(ListenerIds.INVOICES) : !clientId || listed;
    return isHeld ? 'ready' : 'loading';
  });
  useEffect(() => {
    if (status !== 'loading') return;
    const load = async () => {
      if (id) await dispatch(loadInvoices());
      else setClient(await getClient(pin, clientId));
    };
    load().then(
      () => setStatus('ready'),
      () => setStatus('failed'),
    );
  }, [dispatch, status, pin, id, clientId]);
  return { unfinished, invoice, client, status, retry: () => setStatus('loading') };
}

const spinner = <Spinner size="large" />;

const Notice = ({ title, children }: { title: string; children: ReactNode }) => (
  <View style={AppTheme.screenContainer}>
    <AppHeader title={title} />
    <View style={[AppTheme.flex, AppTheme.alignCenter, styles.notice]}>{children}</View>
  </View>
);

const styles = StyleSheet.create({ notice: { gap: spacing('lg'), padding: spacing('lg') } });
