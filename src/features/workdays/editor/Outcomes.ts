import { shallowEqual } from 'react-redux';
import { useAlert } from '@/components/dialogs/alert';
import { useOnChange } from '@/components/hooks/hooks';
import { presentAlert } from '@/domain/platform/alerts';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';

const SUCCESSES = [
  'addWorkDayResult',
  'editWorkDayResult',
  'workDayStartTimerSuccess',
  'deleteSuccess',
  'startStopLunchSuccess',
  'workDayEndTimerSuccess',
  'timerEditSuccess',
] as const;

const FAILURES = [
  ['deleteError', 'work_day:problem_deleting_work_day'],
  ['addWorkDayError', 'errors:common_message'],
  ['editWorkDayError', 'errors:common_message'],
  ['workDayStartTimerError', 'work_day:work_day_timer_start_error'],
  ['workDayEndTimerError', 'work_day:work_day_timer_end_error'],
  ['timerEditError', 'work_day:problem_submitting_work_day'],
  ['startStopLunchError', 'work_day:problem_submitting_work_day'],
] as const;

interface OutcomesProps {
  onSuccess: () => void;
  alertsFailures: () => boolean;
}

/** Hears how saves of work days end, whoever began them. Not a hook: each step of a save would render the whole editor. */
export function Outcomes({ onSuccess, alertsFailures }: OutcomesProps) {
  const alert = useAlert();
  // The results themselves: a request and its success may fall into one render.
  const successes = useAppSelector(({ workDays }) => SUCCESSES.map((name) => workDays[name]), shallowEqual);
  const failures = useAppSelector(({ workDays }) => FAILURES.map(([name]) => workDays[name]), shallowEqual);

  useOnChange(successes, (now, before) => findNew(now, before) >= 0 && onSuccess());
  useOnChange(failures, (now, before) => {
    const message = FAILURES[findNew(now, before)]?.[1];
    if (message && alertsFailures()) presentAlert(alert, t('common:network_error'), t(message), t);
  });
  return null;
}

const findNew = (now: unknown[], before: unknown[]) =>
  now.findIndex((value, index) => value && value !== before[index]);
