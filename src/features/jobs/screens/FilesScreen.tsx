import { type NavigationProp, type RouteProp, useNavigation, useRoute } from '@react-navigation/native';
import { useLayoutEffect } from 'react';
import { View } from 'react-native';
import { NetworkConnectedBarLoader } from '@/components/feedback/BarLoader';
import { EmptyText } from '@/components/feedback/emptyStates';
import { SvgIds } from '@/components/icons/Icon';
import { AppTheme } from '@/components/theme';
import { t } from '@/i18n';
import type { Routes } from '@/services/navigation/routes';
import { FileButtons } from '../files/FileButtons';
import { FilesCarousel } from '../files/FilesCarousel';
import { PrivacyOptions } from '../files/privacy';
import { ToolbarSheet } from '../files/ToolbarSheet';
import { UploadTaskOverlay } from '../files/UploadTaskOverlay';
import { useFiles } from '../files/useFiles';

/** The files of one folder, or of one job. */
export function FilesScreen() {
  const navigation = useNavigation<NavigationProp<Routes>>();
  const { parent, title } = useRoute<RouteProp<Routes, 'files'>>().params ?? {};
  useLayoutEffect(() => navigation.setOptions({ headerTitle: title || t('common:files') }), [navigation, title]);

  // An address may name anything.
  if (!parent || parent.includes('/')) {
    return <EmptyText svgId={SvgIds.simpleFile} iconSize={70} title={t('common:no_files_uploaded')} />;
  }
  return <Folder key={parent} parent={parent} />;
}

function Folder({ parent }: { parent: string }) {
  const { list, toolbar, privacySheet, uploadTasks, maySee, loading, loadFiles } = useFiles(parent);
  return (
    <View style={AppTheme.container}>
      {maySee && (
        <ToolbarSheet>
          <FileButtons {...toolbar} style={AppTheme.flex} />
        </ToolbarSheet>
      )}
      <View style={AppTheme.flex}>
        <FilesCarousel {...list} layout="vertical" loading={loading} onRefresh={loadFiles} />
        <NetworkConnectedBarLoader loading={loading} withDrawer={false} />
      </View>
      <PrivacyOptions {...privacySheet} description={t('privacy:folder_description')} />
      <UploadTaskOverlay uploadTasks={uploadTasks} />
    </View>
  );
}
