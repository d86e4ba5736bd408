import { StyleSheet } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { EmptyTextInline } from '@/components/feedback/emptyStates';
import { LoadingPlaceholder } from '@/components/feedback/LoadingPlaceholder';
import { SvgIds } from '@/components/icons/Icon';
import { spacing } from '@/components/theme';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';
import { FileButtons } from '../../files/FileButtons';
import { FilesCarousel } from '../../files/FilesCarousel';
import { PrivacyOptions } from '../../files/privacy';
import { UploadTaskOverlay } from '../../files/UploadTaskOverlay';
import { useFiles, useFileSelection } from '../../files/useFiles';
import { usePrivacySheet } from '../../files/usePrivacySheet';
import { updateFolder } from '../../operations/folders';
import { DashboardCard } from './DashboardCard';

const FILE_LIMIT = 8;

/** The job's newest files; nothing for those who may not see them. */
export function FilesCard({ jobId, viewFiles }: { jobId: string; viewFiles: () => void }) {
  const { pin } = useAppSelector(getCompany);
  const folder = useFiles(jobId, FILE_LIMIT);
  const { files, privacy, deleteFiles, deleteFilesLoading } = folder;
  const selection = useFileSelection(files);
  const sheet = usePrivacySheet({
    privacy,
    closeOnSame: true,
    save: (chosen) => updateFolder(pin, jobId, { privacy: chosen }),
  });
  if (!folder.maySee) return null;

  return (
    <DashboardCard
      title={t('common:files')}
      action={files.length > 0 && <ButtonSmall lightStyle label={t('common:see_all')} onPress={viewFiles} />}
    >
      <FilesCarousel
        files={files}
        selectedFiles={selection.selectedFiles}
        onFilesSelected={selection.setSelectedFiles}
        selectOnly={selection.selectOnly}
        deleteFile={({ id }) => deleteFiles([id])}
        deleteFilesLoading={deleteFilesLoading}
        style={styles.strip}
        ListEmptyComponent={
          <LoadingPlaceholder loading={folder.loading} width={160} height={25}>
            <EmptyTextInline icon={SvgIds.simpleFile} title={t('common:no_files_uploaded')} />
          </LoadingPlaceholder>
        }
      />
      <FileButtons
        {...selection}
        files={files}
        addFiles={folder.addFiles}
        addFilesLoading={folder.addFilesLoading}
        deleteFiles={() => deleteFiles(selection.selectedFiles)}
        deleteFilesLoading={deleteFilesLoading}
        privacy={privacy}
        onChangePrivacy={sheet.open}
      />
      <PrivacyOptions {...sheet.props} description={t('privacy:job_files_description')} />
      <UploadTaskOverlay uploadTasks={folder.uploadTasks} />
    </DashboardCard>
  );
}

const styles = StyleSheet.create({ strip: { marginStart: -spacing('sm'), marginEnd: -spacing('lg') } });
