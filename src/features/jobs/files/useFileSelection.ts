import { useMemo, useState } from 'react';
import type { FileRecord } from '@/domain/records/file';

/** The selection that a `FilesCarousel` and its `FileButtons` share. A file that leaves the list leaves the selection. */
export function useFileSelection(files: readonly FileRecord[], deleteFiles: (ids: string[]) => unknown) {
  const [ids, setSelectedFiles] = useState<string[]>([]);
  const [selectOnly, setSelectOnly] = useState(false);
  const selectedFiles = useMemo(() => ids.filter((id) => files.some((file) => file.id === id)), [ids, files]);
  const shared = { files, selectedFiles, selectOnly };
  return {
    list: { ...shared, onFilesSelected: setSelectedFiles, deleteFile: ({ id }: FileRecord) => deleteFiles([id]) },
    toolbar: { ...shared, setSelectedFiles, setSelectOnly, deleteFiles: () => deleteFiles(selectedFiles) },
  };
}
