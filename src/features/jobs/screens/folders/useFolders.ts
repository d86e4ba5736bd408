import { useEffect, useMemo, useState } from 'react';
import type { FileFolder } from '@/domain/records/file';
import { useAppSelector } from '@/store/hooks';
import { getCompany, getJobs, isAdmin as selectIsAdmin } from '@/store/selectors';
import { listenToFileFolders } from '../../listeners/files';

export interface ShownFolder extends FileFolder {
  /** Its own name, or its job's. */
  title: string;
  isOfJob: boolean;
}

/** The folders that the user may see, the last changed one first. */
export function useFolders() {
  const { pin } = useAppSelector(getCompany);
  const isAdmin = useAppSelector(selectIsAdmin);
  const jobs = useAppSelector(getJobs);
  const [reloads, setReloads] = useState(0);
  const [delivered, setDelivered] = useState<{ folders: FileFolder[]; reloads: number }>();

  useEffect(
    () => (pin ? listenToFileFolders(pin, isAdmin, (folders) => setDelivered({ folders, reloads })) : undefined),
    [pin, isAdmin, reloads],
  );
  const folders = useMemo(
    () =>
      (delivered?.folders ?? []).map((folder): ShownFolder => {
        const job = folder.name ? undefined : jobs[folder.id];
        return { ...folder, title: folder.name || job?.name || 'Untitled Folder', isOfJob: job !== undefined };
      }),
    [delivered, jobs],
  );
  return { folders, loading: delivered?.reloads !== reloads, reload: () => setReloads((count) => count + 1) };
}
