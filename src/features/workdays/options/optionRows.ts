import { SvgIds } from '@/components/icons/ids';
import type { OptionsModalOption } from '@/components/pickers/options';
import type { WorkDay } from '@/domain/records/workDay';
import { t } from '@/i18n';

/** A row is offered when it has an action. */
interface Actions {
  edit?: () => void;
  notes?: () => void;
  mark?: (paid: boolean) => void;
  user?: () => void;
  job?: () => void;
  tasks: () => void;
  history: () => void;
}

/** `isSecondHalf` of a night, which is edited through its first one. */
export function getOptionRows(
  workDay: WorkDay,
  { isOwn, isSecondHalf }: { isOwn: boolean; isSecondHalf: boolean },
  actions: Actions,
): OptionsModalOption[] {
  const mark = workDay.startDate ? undefined : actions.mark;
  const rows: OptionsModalOption[] = [
    {
      value: 'edit',
      text: t(isSecondHalf ? 'work_day:overnight_edit' : 'work_day:edit_work_day'),
      icon: SvgIds.edit,
      disabled: isSecondHalf,
      onPress: actions.edit,
    },
    {
      value: 'notes',
      text: t(workDay.notes?.length ? 'common:view_notes' : 'common:add_notes'),
      icon: SvgIds.note,
      onPress: actions.notes,
    },
    {
      value: workDay.paid ? 'markUnpaid' : 'markPaid',
      text: t(workDay.paid ? 'work_day:mark_unpaid' : 'work_day:mark_paid'),
      icon: SvgIds.markPaid,
      onPress: mark && (() => mark(!workDay.paid)),
    },
    {
      value: 'user',
      text: t(isOwn ? 'common:go_to_your_hours' : 'common:go_to_employee'),
      icon: SvgIds.employee,
      onPress: actions.user,
    },
    { value: 'jobs', text: t('common:go_to_job'), icon: SvgIds.job, onPress: actions.job },
    { value: 'work-day-tasks', text: t('common:view_tasks'), icon: SvgIds.task, onPress: actions.tasks },
    { value: 'editHistory', text: t('common:edit_history'), icon: SvgIds.history, onPress: actions.history },
  ];
  return rows.filter(({ onPress }) => onPress);
}
