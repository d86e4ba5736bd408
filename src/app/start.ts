import './builtIns';
import './quietConsole';
import { getRandomValues } from 'expo-crypto';
import { getCalendars } from 'expo-localization';
import { preventAutoHideAsync, setOptions } from 'expo-splash-screen';
import { follow24HourSwitch } from '@/domain/dates/localizedDates';
import { defineClockInTask } from '@/features/workdays/offline/clockInCache';

// Record ids need a secure random source, which the phones' script engine lacks.
if (!globalThis.crypto?.getRandomValues) Object.assign(globalThis, { crypto: { getRandomValues } });

follow24HourSwitch(getCalendars()[0].uses24hourClock);

// The splash screen stays until the first screen is drawn.
setOptions({ fade: true });
preventAutoHideAsync().catch(() => undefined);

// The system may start the program for this alone.
defineClockInTask();
