import type { Notification, PushSettings } from '@/domain/records/notification';
import { collectionOf, documentOf } from '@/services/firebase/firestore';

/** The notices of all companies. */
export const notifications = () => collectionOf<Notification>('Notifications');

export const getPushSettingsRef = (pin: string) => documentOf<PushSettings>(`PushSettings/${pin}`);
