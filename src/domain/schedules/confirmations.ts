import { type Alert, type Answers, askYesNo } from '../platform/alerts';
import { localizedMoment } from '../dates/localizedDates';
import type { Translate } from '../platform/translate';
import type { Schedule } from '../records/schedule';
import { formatTextPayPeriod } from '../utils/format';
import { getScheduleDates } from './scheduleDates';

// Each resolves on "Yes" and rejects, without a value, on "No": the caller then changes nothing.

export function confirmDelete(
  alert: Alert,
  t: Translate<'utils:delete_schedule' | 'utils:sure_delete_schedule' | Answers>,
): Promise<void> {
  return confirm(alert, t, t('utils:delete_schedule'), t('utils:sure_delete_schedule'));
}

/** Names the days: those that an edit has split off are schedules of their own, and stay. */
export function confirmDeleteMaster(
  alert: Alert,
  t: Translate<'utils:delete_master_schedule' | 'utils:delete_all_schedule_des' | Answers>,
  schedule: Schedule,
): Promise<void> {
  const days = getScheduleDates(schedule);
  const range = formatTextPayPeriod({ start: days[0] ?? '', end: days.at(-1) ?? '' });
  return confirm(alert, t, t('utils:delete_master_schedule'), `${range}\n\n${t('utils:delete_all_schedule_des')}`);
}

export function confirmDeleteMasterSingleDate(
  alert: Alert,
  t: Translate<'utils:delete_schedule' | 'utils:confirm_master_single_date_delete' | Answers>,
  day: string,
): Promise<void> {
  const date = localizedMoment(day).format('ll');
  return confirm(alert, t, t('utils:delete_schedule'), t('utils:confirm_master_single_date_delete', { date }));
}

export function confirmChangeMasterDate(
  alert: Alert,
  t: Translate<'utils:editing_master' | 'utils:change_master_date_des' | Answers>,
): Promise<void> {
  return confirm(alert, t, t('utils:editing_master'), t('utils:change_master_date_des'));
}

/** Resolves with the answer. */
export function confirmOldSchedule(
  alert: Alert,
  t: Translate<'utils:past_date' | 'utils:past_date_des' | Answers>,
): Promise<boolean> {
  return new Promise((resolve) =>
    alert(t('utils:past_date'), t('utils:past_date_des'), [
      { text: t('common:yes'), onPress: () => resolve(true) },
      { text: t('common:no'), style: 'cancel', onPress: () => resolve(false) },
    ]),
  );
}

async function confirm(alert: Alert, t: Translate<Answers>, title: string, message: string): Promise<void> {
  if (!(await askYesNo(alert, title, message, t))) return Promise.reject();
}
