import { useEffect } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import { formatTime, localizedMoment } from '@/domain/dates/localizedDates';
import { formatHours } from '@/domain/utils/format';
import { t } from '@/i18n';
import type { AppThunk } from '@/store/dispatch';
import { useAppDispatch } from '@/store/hooks';
import { getActiveUser, getUser } from '@/store/selectors';
import { getClockInCache } from '../offline/clockInCache';

/** Whoever clocked on a device that knew nothing of another one hears which hours stand. */
export function useOverruledNotice(): void {
  const alert = useAlert();
  const dispatch = useAppDispatch();
  useEffect(
    () =>
      getClockInCache().listenToOverruled((shift, employeeId, reason) => {
        const title = dispatch(nameHours(employeeId));
        if (reason === 'refusal') return alert(title, t('work_day:problem_submitting_work_day'));
        if (!shift) return alert(title, t('work_day:no_longer_running'));
        const { startTime, endTime, timerStart, queryDate, duration, paid } = shift;
        const date = localizedMoment(startTime ?? queryDate).format('LL');
        const hours = formatHours(duration, t);
        if (reason === 'deletion' && !paid) {
          return alert(title, t('work_day:overruled_by_correction', { date, hours }));
        }
        if (timerStart && duration === 0 && !paid) return alert(title, t('work_day:overruled_by_typing', { date }));
        if (!startTime && timerStart && !paid) return alert(title, t('work_day:overruled_hours', { date, hours }));
        const times = { start: formatTime(startTime), end: formatTime(endTime) };
        const ended = timerStart ? 'work_day:overruled_message' : 'work_day:overruled_by_entry';
        alert(title, t(paid ? 'work_day:overruled_by_payment' : ended, { date, hours, ...times }));
      }),
    [alert, dispatch],
  );
}

/** Whoever clocks a crew gets a notice for each of them. */
export function nameHours(userId: string): AppThunk<string> {
  return (_, getState) => {
    const state = getState();
    const name = userId === getActiveUser(state).id ? undefined : getUser(state, { userId })?.name;
    return name ? t('work_day:overruled_title_of', { name }) : t('work_day:overruled_title');
  };
}

export const tellRunning = (start: string): string =>
  t('work_day:still_clocked_in', { start: `${localizedMoment(start).format('dddd')}, ${formatTime(start)}` });
