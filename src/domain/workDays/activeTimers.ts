import type { Alert, AlertButton } from '../platform/alerts';
import { localizedMoment } from '../dates/localizedDates';
import type { WorkDay } from '../records/workDay';
import type { Translate } from '../platform/translate';

type Keys =
  | `work_day:active_timer_error_${'title' | 'message'}${'' | '_plural'}`
  | `common:${'close' | 'view_work_days'}`;

export function getActiveWorkDayTimers(workDays: readonly WorkDay[]): WorkDay[] {
  return workDays.filter(({ startDate }) => startDate);
}

/**
 * Whether a timer still runs, so that the work days cannot be marked paid; the user is told which. `openWorkDays` shows
 * them; without it the notice can only be closed.
 */
export function hasActiveWorkDayTimers(
  workDays: readonly WorkDay[],
  alert: Alert,
  t: Translate<Keys>,
  openWorkDays?: (workDays: WorkDay[]) => void,
): boolean {
  const running = getActiveWorkDayTimers(workDays);
  if (running.length === 0) return false;
  const daysString = running.map(({ queryDate }) => localizedMoment(queryDate).format('Do')).join(', ');
  const buttons: AlertButton[] | undefined = openWorkDays && [
    { text: t('common:close') },
    { text: t('common:view_work_days'), onPress: () => openWorkDays(running) },
  ];
  if (running.length > 1) {
    const message = t('work_day:active_timer_error_message_plural', { daysString });
    alert(t('work_day:active_timer_error_title_plural'), message, buttons);
  } else {
    alert(t('work_day:active_timer_error_title'), t('work_day:active_timer_error_message', { daysString }), buttons);
  }
  return true;
}
