import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { spacing } from '@/components/theme';
import type { PrivacyLevels } from '@/domain/constants';
import type { FileRecord } from '@/domain/records/file';
import type { RenamePendingFile } from './EditFileModal';
import { FileButtons } from './FileButtons';
import { FilesCarousel } from './FilesCarousel';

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
  const [ids, setIds] = useState<string[]>([]);
  const [selectOnly, setSelectOnly] = useState(false);
  // Somebody else may delete a selected file.
  const selectedFiles = useMemo(() => ids.filter((id) => files.some((file) => file.id === id)), [ids, files]);
  return (
    <View>
      <FilesCarousel
        files={files}
        selectedFiles={selectedFiles}
        onFilesSelected={setIds}
        selectOnly={selectOnly}
        deleteFile={({ id }) => deleteFiles([id])}
        style={styles.strip}
      />
      <FileButtons
        {...props}
        selectedFiles={selectedFiles}
        setSelectedFiles={setIds}
        selectOnly={selectOnly}
        setSelectOnly={setSelectOnly}
        deleteFiles={() => {
          deleteFiles(selectedFiles);
          setIds([]);
        }}
      />
    </View>
  );
}

const styles = StyleSheet.create({ strip: { marginBottom: spacing('md'), marginHorizontal: -spacing('sm') } });
