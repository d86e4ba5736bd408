import relativeTime from 'dayjs/plugin/relativeTime';
import { type DateInput, type Dayjs, dayjs, parseTime, wallClock } from './dates';
import { lazyLoadModule } from '../platform/modules';

// "5 minutes ago" is only ever shown, never stored.
dayjs.extend(relativeTime);

// Dates are computed, stored and compared in English, the library's global language, and only shown in the user's.
let language = 'en';

// Arabic is written with two kinds of digits. Dates take those of the device, like the hours and amounts beside them.
let arabicDigits = '0123456789';
dayjs.extend((_, { prototype }) => {
  const { format, fromNow } = prototype;
  prototype.format = function (template) {
    return inOwnDigits(format.call(this, template), this.locale());
  };
  prototype.fromNow = function (withoutSuffix) {
    return inOwnDigits(fromNow.call(this, withoutSuffix), this.locale());
  };
});

const DATE_LANGUAGES: Record<string, () => Promise<{ default: ILocale }>> = {
  // The library takes the hour after noon for the morning.
  ar: async () => ({
    default: { ...(await import('dayjs/locale/ar')).default, meridiem: (hour: number) => (hour < 12 ? 'ص' : 'م') },
  }),
  de: () => import('dayjs/locale/de'),
  es: async () => ({ default: withShortDates((await import('dayjs/locale/es')).default) }),
  fr: () => import('dayjs/locale/fr'),
  it: () => import('dayjs/locale/it'),
  nb: () => import('dayjs/locale/nb'),
  pt: async () => ({ default: withShortDates((await import('dayjs/locale/pt')).default) }),
  vi: () => import('dayjs/locale/vi'),
};

/** "30 dic 2026": with the library's "30 de dic de 2026" a phone's fields would cut the year. */
function withShortDates(locale: ILocale): ILocale {
  const formats = { ...locale.formats, ll: 'D MMM YYYY' };
  return { ...locale, formats };
}

/** Sets the language that dates are shown in; English stands in for languages without date data. */
export async function changeMomentLocale(code: string, deviceLocale?: string): Promise<void> {
  const load = DATE_LANGUAGES[code];
  if (load) dayjs.locale((await lazyLoadModule(load)).default, undefined, true);
  language = load ? code : 'en';
  if (code === 'ar')
    arabicDigits = new Intl.NumberFormat(deviceLocale, { useGrouping: false, minimumIntegerDigits: 10 }).format(
      123_456_789,
    );
}

/**
 * A date value that formats in the user's language; now, without an argument. A time text shows the clock of the place
 * where it was written, so that a shift reads the same everywhere; one in UTC ("Z") shows the device's.
 */
export function localizedMoment(value?: DateInput | null, format?: string): Dayjs {
  return readMoment(value, format).locale(language);
}

let uses24Hours: boolean | undefined;

/** Phones have a switch for it, which their script engine does not know: that tells what is usual in a language. */
export function follow24HourSwitch(isOn: boolean | null): void {
  uses24Hours = isOn ?? undefined;
}

/** Whether times are written in 24-hour form; decided once per run. */
export function is24Hour(locale?: string): boolean {
  uses24Hours ??= new Intl.DateTimeFormat(locale, {
    hour: '2-digit',
    minute: '2-digit',
    timeZone: 'UTC',
    numberingSystem: 'latn',
  })
    .format(Date.UTC(2020, 1, 1, 23))
    .includes('23');
  return uses24Hours;
}

/** 17:05 or 5:05pm, by the device's convention unless another form is asked for. */
export function formatTime(value?: DateInput | null, form = is24Hour() ? 'H:mm' : 'h:mma'): string {
  const time = parseTime(value);
  return time ? inOwnDigits(wallClock(time).format(form), language) : '';
}

function inOwnDigits(text: string, locale: string): string {
  return locale === 'ar' ? text.replace(/\d/g, (digit) => arabicDigits[Number(digit)] ?? digit) : text;
}

function readMoment(value: DateInput | null | undefined, format: string | undefined): Dayjs {
  if (value === undefined) return dayjs();
  if (typeof value === 'string' && format) return dayjs(value, format, true);
  const time = parseTime(value);
  const local = dayjs(time?.ms ?? NaN);
  const keepsOffset = time && !(typeof value === 'string' && value.endsWith('Z')) && time.offset !== local.utcOffset();
  return keepsOffset ? wallClock(time) : local;
}
