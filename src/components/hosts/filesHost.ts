import { createContext, type ReactNode, use } from 'react';
import type { FileRecord } from '@/domain/records/file';

interface FilesControl {
  /** Names the file that is being fetched; phones only. */
  showFileLoadingToast: (file: FileRecord) => void;
  hideFileLoadingToast: () => void;
}

export const FilesContext = createContext<FilesControl>({
  showFileLoadingToast: () => {},
  hideFileLoadingToast: () => {},
});

/** Puts content into a provider of `FilesContext`. Every such provider offers it to the windows below. */
export const FilesHostContext = createContext<(content: ReactNode) => ReactNode>((content) => content);

/** Lets the notice of a file that is fetched show here, in this window. */
export const FilesHost = ({ children }: { children: ReactNode }) => use(FilesHostContext)(children);
