import { collection, type CollectionReference, doc, type DocumentReference } from 'firebase/firestore';
import type { Notification, PushSettings } from '@/domain/records/notification';
import { firestore } from '@/services/firebase/firestore';

/** The notices of all companies. */
export const notifications = () =>
  collection(firestore(), 'Notifications') as CollectionReference<Notification, Notification>;

export const getPushSettingsRef = (pin: string) =>
  doc(firestore(), 'PushSettings', pin) as DocumentReference<PushSettings, PushSettings>;
