import { type RouteProp, useRoute } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { useWrite } from '@/components/dialogs/useWrite';
import { EmptyText } from '@/components/feedback/emptyStates';
import { Spinner } from '@/components/feedback/Spinner';
import { useModalState } from '@/components/hooks/hooks';
import { SvgIds } from '@/components/icons/Icon';
import type { OptionsModalOption } from '@/components/pickers/options';
import { OptionsModal } from '@/components/pickers/OptionsModal';
import { CardPage } from '@/components/screen/CardPage';
import { Detail } from '@/components/surfaces/labels';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { confirmDeleteItem } from '@/domain/platform/alerts';
import type { Client } from '@/domain/records/client';
import { t } from '@/i18n';
import type { Routes } from '@/services/navigation/routes';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppSelector } from '@/store/hooks';
import {
  getActiveUser,
  getClients,
  getCompany,
  getEmployees,
  hasClientsAccess,
  hasInvoicesAccess,
} from '@/store/selectors';
import { EditClient } from '../clients/EditClient';
import { Tool } from '../files/FileButtons';
import { deleteClient, getClient } from '../operations/clients';
import { ClientInvoices } from './clients/ClientInvoices';
import { ClientJobs } from './clients/ClientJobs';
import { SectionHeader } from './clients/SectionHeader';

const DETAILS = [
  ['businessName', 'common:company_name'],
  ['email', 'common:email'],
  ['phoneNumber', 'common:phone_number'],
  ['address1', 'common:address_line_1'],
  ['address2', 'common:address_line_2'],
  ['city', 'common:city'],
  ['postalCode', 'common:postal_code'],
  ['state', 'common:state'],
  ['country', 'common:country'],
] as const;

/** One client, also a deleted one: jobs and invoices still lead here. */
export function ClientDetailScreen() {
  const id = useRoute<RouteProp<Routes, 'client'>>().params?.id ?? '';
  const client = useAppSelector((state) => getClients(state)[id]);
  const isAllowed = useAppSelector(hasClientsAccess);
  // The member's own right arrives with the list of members.
  const isRightKnown = useAppSelector(
    (state) => !state.employees.isLoading && (getActiveUser(state).id ?? '') in getEmployees(state),
  );

  const isMissing = useIsMissing(id, isAllowed && !client);

  if (isAllowed && client) return <ClientDetails key={id} client={client} />;
  return (
    <View style={[AppTheme.container, AppTheme.alignCenter]}>
      {isMissing && <EmptyText svgId={SvgIds.teamChat} title={t('errors:link_not_found_title')} />}
      {!isMissing && (isAllowed || !isRightKnown) && <Spinner size="large" />}
      {!isAllowed && isRightKnown && <EmptyText svgId={SvgIds.lock} title={t('utils:insufficient_permissions')} />}
    </View>
  );
}

/** The list in the store cannot tell that it will never bring a client: an old link may be another company's. */
function useIsMissing(id: string, isAwaited: boolean): boolean {
  const { pin } = useAppSelector(getCompany);
  const [missing, setMissing] = useState<string>();
  useEffect(() => {
    if (!isAwaited || !id) return;
    getClient(pin, id).then(
      (client) => setMissing(client ? undefined : id),
      () => {},
    );
  }, [pin, id, isAwaited]);
  return isAwaited && (!id || missing === id);
}

function ClientDetails({ client }: { client: Client }) {
  const navigation = useAppNavigation();
  const alert = useAlert();
  const { webLayout } = useDimensions();
  const { pin } = useAppSelector(getCompany);
  const mayInvoice = useAppSelector(hasInvoicesAccess);
  const [optionsOpen, toggleOptions] = useModalState();
  const [editing, toggleEditing] = useModalState();
  const { busy: deleting, write } = useWrite();

  const invoice: OptionsModalOption = {
    value: 'invoice',
    text: t('invoices:create'),
    icon: SvgIds.createInvoice,
    onPress: () => navigation.navigate('create-invoice', { client: client.id }),
  };
  const options: OptionsModalOption[] = [
    { value: 'edit', text: t('common:edit_details'), icon: SvgIds.edit, onPress: toggleEditing(true) },
    ...(mayInvoice ? [invoice] : []),
    {
      value: 'delete',
      text: t('common:delete'),
      icon: SvgIds.trash,
      destructive: true,
      onConfirmation: () => confirmDeleteItem(alert, t),
      onPress: () => void write(() => deleteClient(pin, client.id)),
    },
  ];

  return (
    <CardPage>
      <View style={AppTheme.section}>
        <View style={[AppTheme.row, styles.head]}>
          <Text role="heading" style={[AppTheme.titleJumbo, AppTheme.flex]}>
            {client.name}
          </Text>
          <Tool icon={SvgIds.moreDots} loading={deleting} onPress={toggleOptions(true)} />
        </View>
        {!!client.description && <Text style={AppTheme.textMeta}>{client.description}</Text>}
      </View>
      <SectionHeader title={t('common:details')}>
        <Tool icon={SvgIds.edit} onPress={toggleEditing(true)} />
      </SectionHeader>
      <View style={[AppTheme.section, styles.details]}>
        {DETAILS.map(([field, title]) => (
          <Detail key={field} title={t(title)} value={client[field]} style={webLayout ? styles.half : styles.whole} />
        ))}
      </View>
      {mayInvoice && <ClientInvoices clientId={client.id} />}
      <ClientJobs clientId={client.id} />
      <OptionsModal visible={optionsOpen} onRequestClose={toggleOptions(false)} options={options} />
      <EditClient
        visible={editing}
        client={client}
        onClientAdded={toggleEditing(false)}
        onRequestClose={toggleEditing(false)}
      />
    </CardPage>
  );
}

const styles = StyleSheet.create({
  head: { gap: spacing('md') },
  details: { flexDirection: 'row', flexWrap: 'wrap', paddingTop: 0 },
  whole: { width: '100%' },
  half: { width: '50%', paddingEnd: spacing('lg') },
});
