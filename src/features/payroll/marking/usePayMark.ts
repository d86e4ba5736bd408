import { useRef } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import { useWrite } from '@/components/dialogs/useWrite';
import { localizedMoment } from '@/domain/dates/localizedDates';
import { localizeCurrency } from '@/domain/pay/money';
import { askYesNo } from '@/domain/platform/alerts';
import type { DateRange } from '@/domain/records/dateRange';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import type { WorkDay } from '@/domain/records/workDay';
import { deepEqual, removeDuplicates } from '@/domain/utils/collections';
import { hasActiveWorkDayTimers } from '@/domain/workDays/activeTimers';
import { alertLeftOut } from '@/domain/workDays/leftOut';
import { findLongShifts } from '@/domain/workDays/confirmations';
import { payWorkDays } from '@/features/workdays';
import { t } from '@/i18n';
import { isTimeout } from '@/services/server/withTimeLimit';
import type { AppThunk } from '@/store/dispatch';
import { useAppDispatch } from '@/store/hooks';
import { getCompany, getHolidayCache, getUser } from '@/store/selectors';

/** What a member is paid for. */
export interface PaidRange {
  userId: string;
  dateRange: DateRange;
  /** The member's own, of the range. */
  workDays: WorkDay[];
  /** By day, what the screen follows: the member's own, or everybody's. */
  leave: Readonly<Record<string, TimeOffRequest[]>>;
  /** What stands beside the button; none for who sees no wage. */
  cost?: number;
  /** Opens those whose clock still runs. */
  showRunning?: (workDays: WorkDay[]) => void;
  /** Called with each press. */
  onMark?: () => void;
}

/** All payments of the range are taken back, also one of weeks ago. Whoever then pays what is owed would pay that twice. */
function askTakeBack({ userId, dateRange, workDays, cost }: PaidRange): AppThunk<string> {
  return (_, getState) => {
    const state = getState();
    const { start, end } = dateRange;
    const holidays = [...getHolidayCache(state).values()].filter(({ date }) => start <= date && date <= end);
    const marks = [...workDays.map(({ paid }) => paid), ...holidays.map(({ paid }) => paid?.[userId])];
    const days = removeDuplicates(marks.filter((day) => typeof day === 'string' && day !== ''))
      .sort()
      .map((day) => localizedMoment(day).format('ll'))
      .join('; ');
    const sum = cost && localizeCurrency(cost, getCompany(state).currencyCode);
    const what = [getUser(state, { userId })?.name, sum].filter(Boolean).join(', ');
    // Leave does not tell when it was paid.
    return days ? t('work_day:take_back_message', { what, days }) : t('work_day:take_back_undated', { what });
  };
}

/** For a button that marks a range paid, or takes the mark back. Nothing is marked while a clock runs in it. */
export function usePayMark() {
  const alert = useAlert();
  const dispatch = useAppDispatch();
  const { busy, write } = useWrite();
  /** The question to which somebody has said yes: it is not asked again when the payment has failed. */
  const confirmed = useRef('');
  const mark = async (getRange: () => PaidRange, pay: boolean) => {
    const { userId, dateRange, workDays, leave, showRunning, onMark } = getRange();
    onMark?.();
    if (hasActiveWorkDayTimers(workDays, alert, t, showRunning)) return;
    const doubt = pay && findLongShifts(t, workDays);
    const isAsked = doubt && doubt !== confirmed.current;
    if (isAsked && !(await askYesNo(alert, t('work_day:long_shifts_title'), doubt, t))) return;
    if (doubt) confirmed.current = doubt;
    // The button that has just been pressed in vain may say "Paid" by now: another admin was quicker.
    if (!pay && !(await askYesNo(alert, t('work_day:take_back_title'), dispatch(askTakeBack(getRange())), t))) return;
    // Another admin may have taken them back, corrected and paid them while the question stood.
    if (!pay && !deepEqual(getRange().workDays, workDays)) {
      alert(t('work_day:take_back_title'), t('work_day:paid_changed_message'));
      return;
    }
    // A payment without an answer may have arrived: the button then takes it back, so nobody is told to press it again.
    const failure = (error: unknown) => ({
      title: t('common:network_error'),
      message: t(isTimeout(error) ? 'work_day:pay_mark_unanswered' : 'common:network_error_message'),
    });
    const outcome = await write(() => dispatch(payWorkDays(workDays, userId, dateRange, pay, leave)), { failure });
    if (outcome) alertLeftOut(outcome.result, alert, t);
  };
  return { busy, mark };
}
