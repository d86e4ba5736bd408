import { StyleSheet, View } from 'react-native';
import { spacing } from '@/components/theme';
import type { PrivacyLevels } from '@/domain/constants';
import type { FileRecord } from '@/domain/records/file';
import type { RenamePendingFile } from './EditFileModal';
import { FileButtons } from './FileButtons';
import { FilesCarousel } from './FilesCarousel';
import { useFileSelection } from './useFileSelection';

interface LocalFileManagementProps {
  /** Stored and pending ones. */
  files: readonly FileRecord[];
  addFiles: () => void;
  deleteFiles: (ids: string[]) => void;
  renamePendingFile: RenamePendingFile;
  privacy: PrivacyLevels;
  onChangePrivacy: () => void;
}

/** A strip of files with its toolbar, for a form that saves them later. */
export function LocalFileManagement({ deleteFiles, ...props }: LocalFileManagementProps) {
  const { list, toolbar } = useFileSelection(props.files, deleteFiles);
  const deleteSelection = () => {
    toolbar.deleteFiles();
    toolbar.setSelectedFiles([]);
  };
  return (
    <View>
      <FilesCarousel {...list} style={styles.strip} />
      <FileButtons {...props} {...toolbar} deleteFiles={deleteSelection} />
    </View>
  );
}

const styles = StyleSheet.create({ strip: { marginBottom: spacing('md'), marginHorizontal: -spacing('sm') } });
