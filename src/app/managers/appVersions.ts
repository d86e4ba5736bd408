import { doc, getDoc } from 'firebase/firestore';
import { compareVersions } from '@/domain/platform/versions';
import { firestore } from '@/services/firebase/firestore';
import { identity } from '@/services/reporting/identity';
import { writeDocuments } from '@/services/server/saveDocument';
import { mayWrite } from '@/services/server/writeLock';

/** Notes which version the user runs on this platform. */
export async function recordVersion(userId: string, platform: string): Promise<void> {
  if (!mayWrite()) return;
  const record = doc(firestore(), 'UserVersions', userId);
  const stored = await getDoc(record);
  if (stored.get(`latestVersion.${platform}`) === identity.version) return;
  await writeDocuments((transaction) =>
    transaction.set(record, { latestVersion: { [platform]: identity.version } }, { merge: true }),
  );
}

/** Whether the server still works with this version, and if not, whether the update can wait. */
export async function findUpdate(): Promise<'required' | 'advised' | undefined> {
  const minimum = (await getDoc(doc(firestore(), 'AppVersion', 'minimumVersion'))).data();
  if (!minimum?.version || compareVersions(identity.version, minimum.version) >= 0) return undefined;
  return minimum.required ? 'required' : 'advised';
}
