import { FieldPath, orderBy, query, type QuerySnapshot, where } from 'firebase/firestore';
import type { Notification, PushSettings } from '@/domain/records/notification';
import { collectionOf, documentOf } from '@/services/firebase/firestore';

/** The notices of all companies. */
export const notifications = () => collectionOf<Notification>('Notifications');

/** Always in the one order that the database has an index for. */
export const noticesOf = (pin: string, userId: string) =>
  query(
    notifications(),
    where('company', '==', pin),
    where('userIds', 'array-contains', userId),
    orderBy('timestamp', 'desc'),
  );

/** Asks by the mark alone: the rules take it as the proof of the right. */
export const unreadOf = (pin: string, userId: string) =>
  query(notifications(), where('company', '==', pin), where(new FieldPath('unreadUsers', userId), '==', true));

/** Older versions of the app left the mark on notices that the user had cleared. */
export const heldBy = (userId: string, { docs }: QuerySnapshot<Notification, Notification>) =>
  docs.filter((notice) => notice.data().userIds.includes(userId));

export const getPushSettingsRef = (pin: string) => documentOf<PushSettings>(`PushSettings/${pin}`);
