import { type Ref, useEffect, useImperativeHandle, useState } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import { useOverlappingWrites } from '@/components/dialogs/useWrite';
import { SvgIds } from '@/components/icons/ids';
import type { OptionsModalOption } from '@/components/pickers/options';
import { OptionsModal } from '@/components/pickers/OptionsModal';
import { getWage } from '@/domain/company/people';
import type { WorkDay } from '@/domain/records/workDay';
import { changedFields } from '@/domain/utils/mergeChanges';
import { hasActiveWorkDayTimers } from '@/domain/workDays/activeTimers';
import { alertLeftOut } from '@/domain/workDays/leftOut';
import { WorkDayTaskHistoryModal } from '@/features/tasks/views';
import { t } from '@/i18n';
import { rootNavigation } from '@/services/navigation/navigationRef';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { hasWagesAccess, isAdmin } from '@/store/selectors/company';
import { getActiveUser, getCompany, getJobs } from '@/store/selectors/getters';
import { getUser } from '@/store/selectors/people';
import { WorkDayNotesModal } from '../notes/WorkDayNotesModal';
import { updateWorkDay } from '../operations/clock';
import { payWorkDays } from '../operations/payWorkDays';
import { getWorkDay } from '../operations/readWorkDays';
import { EditHistoryModal } from './EditHistoryModal';
import type { WorkDayOptionsProps } from './workDayOptionsProps';

type Sheet = 'options' | 'notes' | 'tasks' | 'history';

export interface WorkDaySheetsHandle {
  open: (sheet: Sheet, workDay: WorkDay, workDays?: readonly WorkDay[]) => void;
}

interface Selection {
  sheet?: Sheet;
  /** Stays while its sheet fades out. */
  workDay?: WorkDay;
  /** What the list showed of the day, which is what a pay mark covers. */
  workDays: readonly WorkDay[];
}

/** The sheets of one list. They hold their own state, so that opening one renders no row. */
export function WorkDayOptionSheets({ ref, ...props }: WorkDayOptionsProps & { ref: Ref<WorkDaySheetsHandle> }) {
  const { onEdit, onUserPress, onJobPress, showPaid } = props;
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const write = useOverlappingWrites();
  const [{ sheet, workDay, workDays }, select] = useState<Selection>({ workDays: [] });
  useImperativeHandle(
    ref,
    () => ({ open: (next, day, days = []) => select({ sheet: next, workDay: day, workDays: days }) }),
    [],
  );

  const company = useAppSelector(getCompany);
  const employee = useAppSelector((state) => getUser(state, { userId: workDay?.employeeID }));
  const job = useAppSelector((state) => getJobs(state)[workDay?.jobId ?? '']);
  const admin = useAppSelector(isAdmin);
  const isOwn = useAppSelector((state) => getActiveUser(state).id === workDay?.employeeID);
  const seesWage = useAppSelector(hasWagesAccess) || isOwn;
  const isSecondHalf = useSecondHalf(workDay);
  if (!workDay) return null;

  const show = (next: Sheet) => () => select((last) => ({ ...last, sheet: next }));
  // A phone's sheet tells of its closing when the next one may be up already.
  const hide = (own: Sheet) => () => select((last) => (last.sheet === own ? { ...last, sheet: undefined } : last));

  const change = (changes: Partial<WorkDay>, alreadySaved = false) => {
    if (Object.keys(changedFields(workDay, { ...workDay, ...changes })).length === 0) return;
    if (!alreadySaved) void write(() => dispatch(updateWorkDay(workDay, changes)));
    select((last) => (last.workDay?.id === workDay.id ? { ...last, workDay: { ...last.workDay, ...changes } } : last));
  };

  const mark = async (paid: boolean) => {
    if (paid && getWage(company, employee) <= 0) {
      return alert(t('employee:no_wage_entered_error_title'), t('employee:no_wage_entered_error_message'));
    }
    const showRunning = (running: WorkDay[]) => rootNavigation.navigate('work-days', { workDays: running });
    if (paid && hasActiveWorkDayTimers(workDays, alert, t, showRunning)) return;
    const day = { start: workDay.queryDate, end: workDay.queryDate };
    const outcome = await write(() => dispatch(payWorkDays(workDays, workDay.employeeID, day, paid)));
    if (outcome) alertLeftOut(outcome.result, alert, t);
  };

  const isPaid = Boolean(workDay.paid);
  const mayMark = employee && admin && showPaid && seesWage && !workDay.startDate;
  const goToUser = (openUser: NonNullable<typeof onUserPress>) =>
    employee ? openUser(employee, workDay) : alert(t('common:employee'), t('employee:gone'));
  const options: OptionsModalOption[] = [
    {
      value: 'edit',
      text: t(isSecondHalf ? 'work_day:overnight_edit' : 'work_day:edit_work_day'),
      icon: SvgIds.edit,
      disabled: isSecondHalf,
      onPress: onEdit && (() => onEdit(workDay)),
    },
    {
      value: 'notes',
      text: t(workDay.notes?.length ? 'common:view_notes' : 'common:add_notes'),
      icon: SvgIds.note,
      onPress: employee && show('notes'),
    },
    {
      value: isPaid ? 'markUnpaid' : 'markPaid',
      text: t(isPaid ? 'work_day:mark_unpaid' : 'work_day:mark_paid'),
      icon: SvgIds.markPaid,
      onPress: mayMark ? () => mark(!isPaid) : undefined,
    },
    {
      value: 'user',
      text: t(isOwn ? 'common:go_to_your_hours' : 'common:go_to_employee'),
      icon: SvgIds.employee,
      onPress: onUserPress && (() => goToUser(onUserPress)),
    },
    {
      value: 'jobs',
      text: t('common:go_to_job'),
      icon: SvgIds.job,
      onPress: admin && onJobPress && job ? () => onJobPress(job, workDay) : undefined,
    },
    { value: 'work-day-tasks', text: t('common:view_tasks'), icon: SvgIds.task, onPress: show('tasks') },
    { value: 'editHistory', text: t('common:edit_history'), icon: SvgIds.history, onPress: show('history') },
  ];

  return (
    <>
      <OptionsModal
        visible={sheet === 'options'}
        onRequestClose={hide('options')}
        options={options.filter(({ onPress }) => onPress)}
      />
      <WorkDayNotesModal
        visible={sheet === 'notes'}
        onRequestClose={hide('notes')}
        notes={workDay.notes}
        employee={employee}
        date={workDay.queryDate}
        onNotesChange={(notes) => change({ notes })}
      />
      <WorkDayTaskHistoryModal
        t={t}
        visible={sheet === 'tasks'}
        onRequestClose={hide('tasks')}
        workDay={workDay}
        taskIds={job?.tasks}
        onWorkDayUpdate={change}
      />
      <EditHistoryModal visible={sheet === 'history'} onRequestClose={hide('history')} history={workDay.editHistory} />
    </>
  );
}

/** Whether a work day is the second half of a night. One whose first half is gone can only be edited by itself. */
function useSecondHalf({ id, overnightStartId = null }: Partial<WorkDay> = {}): boolean {
  const { pin } = useAppSelector(getCompany);
  const [alone, setAlone] = useState<string>();
  useEffect(() => {
    if (!id || !overnightStartId) return;
    getWorkDay(pin, overnightStartId).then(
      (first) => first?.overnightEndId !== id && setAlone(id),
      () => {},
    );
  }, [pin, id, overnightStartId]);
  return overnightStartId !== null && alone !== id;
}
