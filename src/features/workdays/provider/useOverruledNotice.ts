import { useCallback, useEffect, useRef } from 'react';
import { Platform } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { LinkMessageTypes } from '@/domain/constants';
import { formatTime, localizedMoment } from '@/domain/dates/localizedDates';
import type { WorkDay } from '@/domain/records/workDay';
import { LONGEST_SHIFT } from '@/domain/workDays/limits';
import { began, endOf, startOf } from '@/domain/workDays/shiftSpan';
import { formatHours } from '@/domain/utils/format';
import { markNotificationsRead } from '@/features/notifications';
import { t } from '@/i18n';
import { notify } from '@/services/reporting/notify';
import type { AppThunk } from '@/store/dispatch';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getActiveUser, getCompany, getJobs, getUnreadNotifications, getUser } from '@/store/selectors';
import { getClockInCache } from '../offline/clockInCache';
import { findLaterEnd, HOURS_EVENTS, type HoursEvent } from '../offline/overruled';
import { isAsked } from './pressedClockOut';

/** Whoever clocked on a device that knew nothing of another one hears which hours stand. */
export function useOverruledNotice(): void {
  const show = useNotices();
  const dispatch = useAppDispatch();
  useEffect(
    () =>
      getClockInCache().listenToOverruled(async (stands, employeeId, event, before) => {
        const shift = stands ?? before;
        if (!shift) return;
        // By then she has gone home.
        if (event === 'ending' && (isAsked(shift.id) || Date.now() - began(shift) > LONGEST_SHIFT)) return;
        const title = dispatch(nameHours(employeeId));
        const message = dispatch(tellEvent(event, shift, before));
        // Whoever has clocked out must not take a later clock for ended.
        const isPress = !['refusal', 'refusedDeletion', 'deletion', 'paidDeletion'].includes(event);
        const since = isPress ? await dispatch(tellTimer(employeeId)) : null;
        show(title, since ? `${message} ${since}` : message);
      }),
    [show, dispatch],
  );
  useLostHours(show);
}

type Show = (title: string, message: string, onRead?: () => void) => void;

/** What others had pressed for her arrived late, and has shortened her shift. She reads so once, on the first device that she opens. */
function useLostHours(show: Show): void {
  const userId = useAppSelector((state) => getActiveUser(state).id);
  const unread = useAppSelector(getUnreadNotifications);
  const shown = useRef(new Set<string>());
  useEffect(() => {
    for (const { id, title, body, data } of unread) {
      if (!userId || data?.type !== LinkMessageTypes.hoursLost || shown.current.has(id)) continue;
      shown.current.add(id);
      show(title, body, () => void markNotificationsRead([id], userId).catch(notify));
    }
  }, [show, unread, userId]);
}

/** Shows the notices of a crew one after the other: an alert takes the place of an unread one, except on iOS. */
function useNotices(): Show {
  const alert = useAlert();
  const unread = useRef<Parameters<Show>[]>([]);
  return useCallback(
    (...news) => {
      const ask = ([title, message, onRead]: Parameters<Show>, goOn?: () => void) =>
        alert(title, message, [{ text: t('common:ok'), style: 'cancel', onPress: () => (onRead?.(), goOn?.()) }]);
      if (Platform.OS === 'ios') return ask(news);
      const showFirst = () => {
        const [first] = unread.current;
        if (!first) return;
        ask(first, () => {
          unread.current = unread.current.filter((notice) => notice !== first);
          showFirst();
        });
      };
      unread.current.push(news);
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

/** Whoever has several clients a day knows a visit by its times. */
function nameShift(shift: WorkDay): string {
  const [start, end] = [startOf(shift), endOf(shift)];
  const date = localizedMoment(start ?? shift.queryDate).format('LL');
  return start && end ? `${date} (${formatTime(start)} – ${formatTime(end)})` : date;
}

/** Their texts tell no times of the shift besides. */
const NAMES_TIMES: readonly HoursEvent[] = ['paidDeletion', 'removal', 'payment', 'entry', 'loss'];

export const tellEvent =
  (event: HoursEvent, shift: WorkDay, before = shift): AppThunk<string> =>
  (_, getState) => {
    const date = localizedMoment(shift.startTime ?? shift.queryDate).format('LL');
    const message = t(HOURS_EVENTS[event], {
      date: NAMES_TIMES.includes(event) ? nameShift(before) : date,
      before: formatHours(before.duration, t),
      hours: formatHours(shift.duration, t),
      start: formatTime(startOf(shift)),
      end: formatTime(endOf(shift)),
      later: formatTime(findLaterEnd(shift)),
      job: getJobs(getState())[shift.jobId ?? '']?.name ?? '',
    });
    if (event !== 'refusal') return message;
    // Whoever is no admin any more sees the hours of the crew nowhere else, and has the office enter them.
    const hours = shift.startDate ? formatTime(shift.startDate) : formatHours(shift.duration, t);
    return `${nameShift(shift)}, ${hours}: ${message}`;
  };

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
