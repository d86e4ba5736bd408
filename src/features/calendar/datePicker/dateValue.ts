import { type DateInput, type Dayjs, dayjs } from '@/domain/dates/dates';
import { localizedMoment } from '@/domain/dates/localizedDates';

/** What a picker hands back: in English, since its owner may store it. Now, for what cannot be read. */
export function toDateValue(value: DateInput | null | undefined, format?: string): Dayjs {
  const date = localizedMoment(value, format).locale('en');
  return date.isValid() ? date : dayjs();
}
