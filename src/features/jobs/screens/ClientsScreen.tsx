import { useCallback } from 'react';
import { useSharedValue } from 'react-native-reanimated';
import { Screen } from '@/components/drawer/Screen';
import { useModalState } from '@/components/hooks/hooks';
import { ActionButton } from '@/components/screen/ActionButton';
import { ActionButtonContainer } from '@/components/screen/ActionButtonContainer';
import { HeaderSettingsButton } from '@/components/screen/HeaderSettingsButton';
import type { Client } from '@/domain/records/client';
import { t } from '@/i18n';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { isAdmin, selectClientList } from '@/store/selectors';
import { EditClient } from '../clients/EditClient';
import { listenClients } from '../listeners/clients';
import { ClientsList } from './clients/ClientsList';

export function ClientsScreen() {
  const dispatch = useAppDispatch();
  const navigation = useAppNavigation();
  const admin = useAppSelector(isAdmin);
  const clients = useAppSelector(selectClientList);
  const scrollY = useSharedValue(0);
  const [adding, toggleAdding] = useModalState();
  const open = useCallback(({ id }: Client) => navigation.navigate('client', { id }), [navigation]);

  const renderSettings = () => (
    <HeaderSettingsButton label={t('common:client_settings')} onPress={() => navigation.navigate('client-settings')} />
  );
  return (
    <Screen title={t('common:clients')} renderHeaderRight={admin ? renderSettings : undefined}>
      <ClientsList clients={clients} onPress={open} scrollY={scrollY} onRefresh={() => dispatch(listenClients())} />
      <ActionButtonContainer scrollY={scrollY}>
        <ActionButton title={t('clients:add')} onPress={toggleAdding(true)} />
      </ActionButtonContainer>
      <EditClient visible={adding} onClientAdded={toggleAdding(false)} onRequestClose={toggleAdding(false)} />
    </Screen>
  );
}
