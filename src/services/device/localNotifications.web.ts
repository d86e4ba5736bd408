import type { LocalNotification } from './localNotificationTypes';

// A closed page cannot remind anybody.

export async function scheduleLocalNotification(_notification: LocalNotification): Promise<void> {}

export async function cancelLocalNotification(_id: string): Promise<void> {}

export async function createChannels(): Promise<void> {}
