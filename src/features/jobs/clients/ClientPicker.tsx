import { Platform, StyleSheet } from 'react-native';
import { EmptyText } from '@/components/feedback/emptyStates';
import { useModalState } from '@/components/hooks/hooks';
import { SvgIds } from '@/components/icons/Icon';
import { PickerCard } from '@/components/pickers/PickerCard';
import { withHalfBottomSheetModal } from '@/components/sheets/withHalfBottomSheetModal';
import type { Client } from '@/domain/records/client';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { hasClientsAccess, selectClientList } from '@/store/selectors/company';
import { getClients } from '@/store/selectors/getters';
import { PickerRow } from '../pickers/PickerRow';
import { SearchableList } from '../pickers/SearchableList';
import { useRecentPicks } from '../pickers/useRecentPicks';
import { EditClient } from './EditClient';

export interface ClientChoice {
  /** Its id. */
  selectedClient?: string | null;
  /** Gets nothing when the choice is cleared. */
  onClientPicked: (client?: Client) => void;
}

export const ClientPicker = withHalfBottomSheetModal(function ClientPicker(
  props: ClientChoice & { onRequestClose: () => void },
) {
  const { selectedClient, onClientPicked, onRequestClose } = props;
  const clients = useAppSelector(selectClientList);
  const allClients = useAppSelector(getClients);
  const mayAdd = useAppSelector(hasClientsAccess);
  const { recentIds, remember } = useRecentPicks();
  const [adding, toggleAdding, setAdding] = useModalState();

  const pick = (client?: Client) => {
    if (client) remember(client.id);
    onClientPicked(client);
    setAdding(false);
    onRequestClose();
  };

  return (
    <PickerCard
      title={t('common:clients')}
      onRequestClose={onRequestClose}
      addTitle={t('clients:add')}
      onAdd={mayAdd ? toggleAdding(true) : undefined}
    >
      <SearchableList
        items={clients}
        recent={recentIds.flatMap((id) => allClients[id] ?? [])}
        recentTitle={t('clients:recent')}
        selectedLabel={selectedClient ? (allClients[selectedClient]?.name ?? '') : undefined}
        onClear={() => pick()}
        renderRow={(client) => <PickerRow key={client.id} name={client.name} onPress={() => pick(client)} />}
        empty={<EmptyText svgId={SvgIds.teamChat} title={t('common:no_clients')} />}
      />
      <EditClient
        visible={adding}
        onClientAdded={pick}
        onRequestClose={toggleAdding(false)}
        containerStyle={styles.editor}
      />
    </PickerCard>
  );
});

const styles = StyleSheet.create({ editor: Platform.OS === 'web' ? { maxWidth: 500 } : {} });
