import { useCallback, useEffect, useRef } from 'react';
import { Platform } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { formatTime, localizedMoment } from '@/domain/dates/localizedDates';
import type { WorkDay } from '@/domain/records/workDay';
import { LONGEST_SHIFT } from '@/domain/workDays/limits';
import { began, endOf, startOf } from '@/domain/workDays/shiftSpan';
import { formatHours } from '@/domain/utils/format';
import { t } from '@/i18n';
import type { AppThunk } from '@/store/dispatch';
import { useAppDispatch } from '@/store/hooks';
import { getActiveUser, getCompany, getJobs, getUser } from '@/store/selectors';
import { getClockInCache, type Reason } from '../offline/clockInCache';
import { beginsLater, findLaterEnd } from '../offline/overruled';

/** Whoever clocked on a device that knew nothing of another one hears which hours stand. */
export function useOverruledNotice(): void {
  const show = useNotices();
  const dispatch = useAppDispatch();
  useEffect(
    () =>
      getClockInCache().listenToOverruled(async (shift, employeeId, reason, before) => {
        // By then she has gone home.
        if (reason === 'ending' && shift && Date.now() - began(shift) > LONGEST_SHIFT) return;
        const title = dispatch(nameHours(employeeId));
        const isOtherJob = reason === 'job' && shift;
        const tellShift = () => (before ? tellLost(before, shift) : tellStanding(shift, reason));
        const message = isOtherJob ? dispatch(tellOtherJob(shift)) : tellShift();
        // Whoever has clocked out must not take a later clock for ended.
        const isOver = reason === 'deletion' || reason === 'refusal';
        const since = isOver ? null : await dispatch(tellTimer(employeeId));
        show(title, since ? `${message} ${since}` : message);
      }),
    [show, dispatch],
  );
}

/** Shows the notices of a crew one after the other: an alert takes the place of an unread one, except on iOS. */
function useNotices() {
  const alert = useAlert();
  const unread = useRef<[title: string, message: string][]>([]);
  return useCallback(
    (title: string, message: string) => {
      if (Platform.OS === 'ios') return alert(title, message);
      const showFirst = () => {
        const [first] = unread.current;
        if (!first) return;
        const goOn = () => {
          unread.current = unread.current.filter((notice) => notice !== first);
          showFirst();
        };
        alert(...first, [{ text: t('common:ok'), style: 'cancel', onPress: goOn }]);
      };
      unread.current.push([title, message]);
      // Also one that stands already: another alert may have taken its place.
      showFirst();
    },
    [alert],
  );
}

/** Since when somebody is clocked in, and for which job. */
const tellTimer =
  (employeeId: string): AppThunk<Promise<string | null>> =>
  async (_, getState) => {
    const timer = await getClockInCache().findTimer(getCompany(getState()).pin ?? '', employeeId);
    if (!timer?.startDate) return null;
    const job = getJobs(getState())[timer.jobId ?? '']?.name;
    const start = writeStart(timer.startDate);
    return job ? t('work_day:clocked_in_since_for', { start, job }) : tellSince(timer.startDate);
  };

const tellOtherJob =
  ({ jobId, startTime, queryDate, duration }: WorkDay): AppThunk<string> =>
  (_, getState) => {
    const job = getJobs(getState())[jobId ?? '']?.name ?? '';
    const date = localizedMoment(startTime ?? queryDate).format('LL');
    return t('work_day:counts_for_other_job', { date, hours: formatHours(duration, t), job });
  };

/** Whoever has several clients a day knows a visit by its times. */
function nameShift(shift: WorkDay): string {
  const [start, end] = [startOf(shift), endOf(shift)];
  const date = localizedMoment(start ?? shift.queryDate).format('LL');
  return start && end ? `${date} (${formatTime(start)} – ${formatTime(end)})` : date;
}

function tellLost(before: WorkDay, after: WorkDay | null): string {
  if (before.startDate) return t('work_day:no_longer_running');
  const date = nameShift(before);
  const hours = formatHours(before.duration, t);
  if (!after) return t('work_day:overruled_by_deletion', { date, hours });
  return t('work_day:overruled_other', { date, before: hours, hours: formatHours(after.duration, t) });
}

/** The hours that stand, and why. */
function tellStanding(shift: WorkDay | null, reason?: Reason): string {
  if (reason === 'refusal') return t('work_day:problem_submitting_work_day');
  if (!shift) return t('work_day:no_longer_running');
  const { startTime, endTime, timerStart, queryDate, duration, paid } = shift;
  const date = localizedMoment(startTime ?? queryDate).format('LL');
  const hours = formatHours(duration, t);
  if (reason === 'ending') return t('work_day:ended_by_others', { end: formatTime(endOf(shift)), date, hours });
  if (reason === 'deletion' && !paid) return t('work_day:overruled_by_correction', { date, hours });
  if (timerStart && duration === 0 && !paid) return t('work_day:overruled_by_typing', { date });
  const later = timerStart && !paid && findLaterEnd(shift);
  if (later) {
    const ends = { end: formatTime(endOf(shift)), later: formatTime(later) };
    return t('work_day:overruled_by_earlier_end', { date, hours, ...ends });
  }
  if (!startTime && timerStart && !paid) return t('work_day:overruled_hours', { date, hours });
  const times = { start: formatTime(startTime), end: formatTime(endTime) };
  if (timerStart && !paid && beginsLater(shift)) return t('work_day:overruled_beside', { date, hours, ...times });
  if (timerStart && !paid) return t('work_day:overruled_message', { date, hours, ...times });
  return t(paid ? 'work_day:overruled_by_payment' : 'work_day:overruled_by_entry', { date: nameShift(shift) });
}

/** Whoever clocks a crew gets a notice for each of them. */
export function nameHours(userId: string): AppThunk<string> {
  return (_, getState) => {
    const state = getState();
    const name = userId === getActiveUser(state).id ? undefined : getUser(state, { userId })?.name;
    return name ? t('work_day:overruled_title_of', { name }) : t('work_day:overruled_title');
  };
}

export const tellSince = (start: string): string => t('work_day:clocked_in_since', { start: writeStart(start) });

export const tellRunning = (start: string): string => t('work_day:still_clocked_in', { start: writeStart(start) });

const writeStart = (start: string) => `${localizedMoment(start).format('dddd')}, ${formatTime(start)}`;
