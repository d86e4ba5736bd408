import { isConnected } from '../firebase/database';
import { showOwn } from '../listeners/arrivals';
import { withTimeLimit } from './withTimeLimit';
import { requireWritable } from './writeLock';

/**
 * The one way to save. Without a connection it fails with "offline" and starts nothing, because the SDKs would send the write
 * whenever they get through again. After "timeout" the write may still arrive, so screens follow the live record.
 */
export async function saveOnline<Result>(write: () => Promise<Result>): Promise<Result> {
  await requireConnection();
  return withTimeLimit(showOwn(write));
}

/** For a save that reads first, and would else wait for that. */
export async function requireConnection(): Promise<void> {
  requireWritable();
  if (!(await isConnected())) throw new Error('offline');
}
