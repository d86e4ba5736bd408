import { StyleSheet, View } from 'react-native';
import { spacing } from '@/components/theme';
import type { PrivacyLevels } from '@/domain/constants';
import type { FileRecord } from '@/domain/records/file';
import type { RenamePendingFile } from './EditFileModal';
import { FileButtons } from './FileButtons';
import { FilesCarousel } from './FilesCarousel';
import { useFileSelection } from './useFiles';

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
  const { files } = props;
  const { selectedFiles, setSelectedFiles, selectOnly, setSelectOnly } = useFileSelection(files);
  return (
    <View>
      <FilesCarousel
        files={files}
        selectedFiles={selectedFiles}
        onFilesSelected={setSelectedFiles}
        selectOnly={selectOnly}
        deleteFile={({ id }) => deleteFiles([id])}
        style={styles.strip}
      />
      <FileButtons
        {...props}
        selectedFiles={selectedFiles}
        setSelectedFiles={setSelectedFiles}
        selectOnly={selectOnly}
        setSelectOnly={setSelectOnly}
        deleteFiles={() => {
          deleteFiles(selectedFiles);
          setSelectedFiles([]);
        }}
      />
    </View>
  );
}

const styles = StyleSheet.create({ strip: { marginBottom: spacing('md'), marginHorizontal: -spacing('sm') } });
