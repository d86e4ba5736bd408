/*
 * Decides whether to ask for a review, and remembers that it was done in two places: a mark on the
 * device, and a field in the user's settings that follows them to other devices.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { doc, getDocFromServer } from 'firebase/firestore';
import { firestore } from '@/services/firebase/firestore';
import { writeDocuments } from '@/services/server/saveDocument';
import { withTimeLimit } from '@/services/server/withTimeLimit';

const KEY = 'CAPTERRA_REVIEW';

/** Neither this device nor this user has been asked for a review. */
export async function isReviewDue(userId: string): Promise<boolean> {
  // Checked first, as it spares the request to the server.
  if (await AsyncStorage.getItem(KEY)) return false;
  // A failed or overlong read rejects, so the caller gets an error and not an answer.
  const stored = await withTimeLimit(getDocFromServer(settingsOf(userId)));
  return stored.get('seenCapterraReview') !== true;
}

export async function markReviewSeen(userId: string): Promise<void> {
  // Merged, so the user's other settings survive. If this write fails, the device is not marked
  // either.
  await writeDocuments((transaction) =>
    transaction.set(settingsOf(userId), { seenCapterraReview: true }, { merge: true }),
  );
  await AsyncStorage.setItem(KEY, 'SHOWN');
}

const settingsOf = (userId: string) => doc(firestore(), 'UserSettings', userId);
