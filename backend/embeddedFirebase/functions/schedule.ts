/** Whether a run is due at `now`, when the last one was at `last`; both in milliseconds. */
export type IsDue = (last: number, now: number) => boolean;

const MINUTE = 60_000;
const DAY = 24 * 60 * MINUTE;

/** Least and most value of a cron text's parts, and how `Intl` calls them. */
const PARTS = [
  ['minute', 0, 59],
  ['hour', 0, 23],
  ['day', 1, 31],
  ['month', 1, 12],
  ['weekday', 0, 6],
] as const;
const WEEKDAYS = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat'];

/** Reads "every 5 minutes" and cron texts such as "30 2 * * *", which need a time zone. */
export function readSchedule(text: string, timeZone?: string): IsDue {
  const [, count, unit] = /^every (\d+) (minute|hour)s?$/.exec(text) ?? [];
  if (count) {
    const pause = Number(count) * (unit === 'hour' ? 60 : 1) * MINUTE;
    return (last, now) => now - last >= pause;
  }
  const parts = text.split(' ');
  const wanted = parts.map((part, index) => readPart(text, part, PARTS[index]));
  // A day and a weekday together mean either of them, which nothing here needs.
  if (parts.length !== PARTS.length || (parts[2] !== '*' && parts[4] !== '*')) throw unknown(text);
  if (!timeZone) throw new Error(`The schedule "${text}" needs a time zone.`);
  const format = new Intl.DateTimeFormat('en-US', {
    timeZone,
    hourCycle: 'h23',
    minute: 'numeric',
    hour: 'numeric',
    day: 'numeric',
    month: 'numeric',
    weekday: 'short',
  });
  const matches = (time: number) =>
    format.formatToParts(time).every(({ type, value }) => {
      const index = PARTS.findIndex(([name]) => name === type);
      return index < 0 || wanted[index]?.has(type === 'weekday' ? WEEKDAYS.indexOf(value) : Number(value));
    });
  // A run that was missed because the server was off is made up for within a day.
  return (last, now) => {
    for (let time = Math.floor(now / MINUTE) * MINUTE; time > Math.max(last, now - DAY); time -= MINUTE) {
      if (matches(time)) return true;
    }
    return false;
  };
}

/** "*", "5", "1-5", "0,30" or a range with a step, as "*" followed by "/15". */
function readPart(text: string, part: string, limits: (typeof PARTS)[number] | undefined): ReadonlySet<number> {
  if (!limits) throw unknown(text);
  const [, least, most] = limits;
  const values = part.split(',').flatMap((range) => {
    const [, from, to, step] = /^(?:\*|(\d+)(?:-(\d+))?)(?:\/([1-9]\d*))?$/.exec(range) ?? [undefined, ''];
    if (from === '') throw unknown(text);
    const first = from === undefined ? least : Number(from);
    const last = from === undefined ? most : Number(to ?? from);
    if (first < least || last > most || first > last) throw unknown(text);
    return Array.from({ length: last - first + 1 }, (_, index) => first + index).filter(
      (value) => (value - first) % Number(step ?? 1) === 0,
    );
  });
  return new Set(values);
}

const unknown = (text: string) => new Error(`The schedule "${text}" is not known.`);
