import { useAlert } from '@/components/dialogs/alert';
import { useWrite } from '@/components/dialogs/useWrite';
import { askYesNo } from '@/domain/platform/alerts';
import type { DateRange } from '@/domain/records/dateRange';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import type { WorkDay } from '@/domain/records/workDay';
import { deepEqual } from '@/domain/utils/collections';
import { hasActiveWorkDayTimers } from '@/domain/workDays/activeTimers';
import { alertLeftOut } from '@/domain/workDays/leftOut';
import { findLongShifts } from '@/domain/workDays/confirmations';
import { payWorkDays } from '@/features/workdays';
import { t } from '@/i18n';
import { isTimeout } from '@/services/server/withTimeLimit';
import { useAppDispatch } from '@/store/hooks';

/** What a member is paid for. */
export interface PaidRange {
  userId: string;
  dateRange: DateRange;
  /** The member's own, of the range. */
  workDays: WorkDay[];
  /** By day, what the screen follows: the member's own, or everybody's. */
  leave: Readonly<Record<string, TimeOffRequest[]>>;
  /** Opens those whose clock still runs. */
  showRunning?: (workDays: WorkDay[]) => void;
  /** Called with each press. */
  onMark?: () => void;
}

/** For a button that marks a range paid, or takes the mark back. Nothing is marked while a clock runs in it. */
export function usePayMark() {
  const alert = useAlert();
  const dispatch = useAppDispatch();
  const { busy, write } = useWrite();
  const mark = async (getRange: () => PaidRange, pay: boolean) => {
    const { userId, dateRange, workDays, leave, showRunning, onMark } = getRange();
    onMark?.();
    if (hasActiveWorkDayTimers(workDays, alert, t, showRunning)) return;
    const doubt = pay && findLongShifts(t, workDays);
    if (doubt && !(await askYesNo(alert, t('work_day:long_shifts_title'), doubt, t))) return;
    // The button that has just been pressed in vain may say "Paid" by now: another admin was quicker.
    if (!pay && !(await askYesNo(alert, t('work_day:take_back_title'), t('work_day:take_back_message'), t))) return;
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
