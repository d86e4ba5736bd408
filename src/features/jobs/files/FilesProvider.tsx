import { type ReactNode, useMemo, useState } from 'react';
import { FilesContext, FilesHostContext } from '@/components/hosts/filesHost';
import type { FileRecord } from '@/domain/records/file';
import { FileLoadingToast } from './FileLoadingToast';

/** Names the file that is being fetched, over its children. Windows below it get a provider of their own. */
export function FilesProvider({ children }: { children: ReactNode }) {
  const [file, setFile] = useState<FileRecord>();
  const control = useMemo(
    () => ({ showFileLoadingToast: setFile, hideFileLoadingToast: () => setFile(undefined) }),
    [],
  );
  return (
    <FilesHostContext value={host}>
      <FilesContext value={control}>
        {children}
        <FileLoadingToast file={file} />
      </FilesContext>
    </FilesHostContext>
  );
}

const host = (content: ReactNode) => <FilesProvider>{content}</FilesProvider>;
