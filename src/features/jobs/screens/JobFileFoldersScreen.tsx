import { useCallback, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { useAlert } from '@/components/dialogs/alert';
import { useWrite } from '@/components/dialogs/useWrite';
import { Screen } from '@/components/drawer/Screen';
import { NetworkConnectedBarLoader } from '@/components/feedback/BarLoader';
import { EmptyText } from '@/components/feedback/emptyStates';
import { SvgIds } from '@/components/icons/Icon';
import { CardList } from '@/components/scrolling/CardList';
import { AppTheme, spacing } from '@/components/theme';
import { PrivacyLevels } from '@/domain/constants';
import { CompanyOnboardingChecklist } from '@/features/company-settings/views';
import { t } from '@/i18n';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppSelector } from '@/store/hooks';
import { getCompany, isAdmin } from '@/store/selectors';
import { Tool } from '../files/FileButtons';
import { getPrivacyIcon, PrivacyOptions } from '../files/privacy';
import { ToolbarSheet } from '../files/ToolbarSheet';
import { usePrivacySheet } from '../files/usePrivacySheet';
import { confirmDeleteFileFolderAlert } from '../operations/fileAlerts';
import { deleteFolder, updateFolder } from '../operations/folders';
import { AddFolderModal } from './folders/AddFolderModal';
import { FolderItem } from './folders/FolderItem';
import { type ShownFolder, useFolders } from './folders/useFolders';

/** The folders of the company and of its jobs. */
export function JobFileFoldersScreen() {
  const navigation = useAppNavigation();
  const admin = useAppSelector(isAdmin);
  const { folders, loading, reload } = useFolders();
  const [selectedId, setSelectedId] = useState<string>();
  const [form, setForm] = useState<{ folder?: ShownFolder }>();
  const selected = folders.find(({ id }) => id === selectedId);

  const open = useCallback(
    ({ id, title }: ShownFolder) => navigation.navigate('files', { parent: id, title }),
    [navigation],
  );
  const renderItem = useCallback(
    ({ item }: { item: ShownFolder }) => (
      <FolderItem
        folder={item}
        selected={item.id === selectedId}
        showPrivacy={admin}
        onSelect={setSelectedId}
        onOpen={open}
      />
    ),
    [selectedId, admin, open],
  );
  const empty = (
    <EmptyText svgId={SvgIds.simpleFolder} iconSize={70} title={t('common:no_files_uploaded')} style={styles.empty} />
  );

  return (
    <Screen title={t('common:file_folders')}>
      <ToolbarSheet>
        <ButtonSmall svgId={SvgIds.plus} label={t('common:add_folder')} onPress={() => setForm({})} />
        {selected && <FolderTools key={selected.id} folder={selected} onEdit={() => setForm({ folder: selected })} />}
      </ToolbarSheet>
      <View style={AppTheme.flex}>
        <CardList
          data={folders}
          keyExtractor={({ id }) => id}
          renderItem={renderItem}
          onRefresh={reload}
          ListEmptyComponent={loading ? null : empty}
        />
        <NetworkConnectedBarLoader loading={loading} />
      </View>
      <CompanyOnboardingChecklist />
      <AddFolderModal visible={form !== undefined} folder={form?.folder} onRequestClose={() => setForm(undefined)} />
    </Screen>
  );
}

function FolderTools({ folder, onEdit }: { folder: ShownFolder; onEdit: () => void }) {
  const alert = useAlert();
  const { pin } = useAppSelector(getCompany);
  const admin = useAppSelector(isAdmin);
  const { busy: deleting, write } = useWrite();
  const { id, privacy = PrivacyLevels.PUBLIC } = folder;
  const sheet = usePrivacySheet({
    privacy,
    save: (chosen) => updateFolder(pin, id, { privacy: chosen }),
    failure: { title: t('errors:folder_update_title'), message: t('errors:folder_update_message') },
  });

  const remove = () => write(() => deleteFolder(pin, id));
  const askToRemove = () => confirmDeleteFileFolderAlert(alert, t).then(remove, () => {});

  return (
    <>
      {admin && <Tool icon={getPrivacyIcon(privacy)} accessibilityLabel={t('common:privacy')} onPress={sheet.open} />}
      {!folder.isOfJob && <Tool icon={SvgIds.edit} loading={deleting} disabled={deleting} onPress={onEdit} />}
      <Tool icon={SvgIds.trash} loading={deleting} disabled={deleting} onPress={askToRemove} />
      <PrivacyOptions {...sheet.props} description={t('privacy:folder_description')} />
    </>
  );
}

const styles = StyleSheet.create({ empty: { paddingVertical: spacing('xxl') } });
