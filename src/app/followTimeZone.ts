import { getCalendars } from 'expo-localization';
import { onReturn } from '@/services/device/onReturn';
import { restartApp } from '@/services/device/restart';
import type { Stop } from '@/services/listeners/listenersManager';
import { notify } from '@/services/reporting/notify';
import { persistor } from '@/store/store';

const getTimeZone = () => getCalendars()[0].timeZone ?? undefined;

/** The system may have started the program long before somebody opens the app, to send hours in the background. */
const atStart = getTimeZone();

/**
 * The phones' script engine keeps the time zone in which it has started, and would write the hours of somebody who has
 * travelled since in the old one. Only another start changes that.
 */
export function followTimeZone(): Stop {
  restartElsewhere();
  return onReturn(restartElsewhere);
}

function restartElsewhere(): void {
  const now = new Date();
  if (wallClock(now, getTimeZone()) === wallClock(now, atStart)) return;
  persistor.close().finally(restartApp).catch(notify);
}

/** The name alone where the engine does not know it: those on iPhones lack some that the system uses. */
function wallClock(now: Date, timeZone: string | undefined): string | undefined {
  try {
    return new Intl.DateTimeFormat('en', { day: 'numeric', hour: 'numeric', minute: 'numeric', timeZone }).format(now);
  } catch {
    return timeZone;
  }
}
