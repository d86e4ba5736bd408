import { LinkMessageTypes, LocalPushNotificationIds } from '../constants';
import { HOUR_MS } from '../dates/dates';
import type { Translate } from '../platform/translate';
import { LONG_DAY } from './limits';

/** What the reminder needs of the device. */
export interface ReminderDevice {
  storage: {
    getItem: (key: string) => Promise<string | null>;
    setItem: (key: string, value: string) => Promise<unknown>;
    removeItem: (key: string) => Promise<unknown>;
  };
  notifications: {
    cancel: (id: string) => Promise<unknown>;
    schedule: (notification: ClockOutReminder) => Promise<unknown>;
  };
}

export interface ClockOutReminder {
  id: string;
  message: string;
  /** When it fires, in ms since the epoch. */
  date: number;
  /** Fires on an idle device too. */
  allowWhileIdle: true;
  /** Comes back when the notification is tapped. */
  data: { id: string; type: string; workDayId: string; companyPin: string };
}

const CLOCK_IN_KEY = 'SAVE_CLOCK_IN_TIME';
const SHIFT_LENGTH_KEY = 'MAX_SHIFT_LENGTH';
const DEFAULT_SHIFT_LENGTH = 8 * HOUR_MS;
const SHORTEST_LESSON = 3 * HOUR_MS;

const id = LocalPushNotificationIds.CLOCK_OUT_REMINDER;

/** Reminds users to clock out, after the longest shift that their device has seen. It never fails a clock event. */
export function makeClockOutReminder({ storage, notifications }: ReminderDevice) {
  return {
    async startClockOutReminder(
      workDayId: string,
      companyPin: string,
      t: Translate<'notification:clock_out_reminder'>,
    ): Promise<void> {
      try {
        const now = Date.now();
        await storage.setItem(CLOCK_IN_KEY, String(now));
        const shiftLength = readNumber(await storage.getItem(SHIFT_LENGTH_KEY)) ?? DEFAULT_SHIFT_LENGTH;
        await notifications.cancel(id);
        await notifications.schedule({
          id,
          message: t('notification:clock_out_reminder'),
          date: now + shiftLength,
          allowWhileIdle: true,
          data: { id, type: LinkMessageTypes.clockOutReminder, workDayId, companyPin },
        });
      } catch {
        // The clock-in counts without a reminder.
      }
    },

    /** `learn` is off when the work day is deleted: its length says nothing. */
    async endClockOutReminder(learn = true): Promise<void> {
      try {
        await notifications.cancel(id);
        if (!learn) return;
        const clockIn = readNumber(await storage.getItem(CLOCK_IN_KEY));
        await storage.removeItem(CLOCK_IN_KEY);
        if (clockIn === null) return;
        const elapsed = Date.now() - clockIn;
        if (elapsed < SHORTEST_LESSON || elapsed > LONG_DAY) return;
        const known = readNumber(await storage.getItem(SHIFT_LENGTH_KEY));
        if (known === null || elapsed > known) await storage.setItem(SHIFT_LENGTH_KEY, String(elapsed));
      } catch {
        // The clock-out counts all the same.
      }
    },
  };
}

function readNumber(text: string | null): number | null {
  const number = parseFloat(text ?? '');
  return Number.isNaN(number) ? null : number;
}
