import { EditModes } from '@/domain/constants';
import { inSameWeek, startOfWeek } from '@/domain/dates/dateRanges';
import { addDays, weekdayOf } from '@/domain/dates/dates';
import type { Job } from '@/domain/records/job';
import type { Schedule } from '@/domain/records/schedule';
import { applyScheduleChanges } from '@/domain/schedules/changes';
import { getScheduleDates } from '@/domain/schedules/scheduleDates';

export type EditorDialog =
  | 'START_DATE'
  | 'END_DATE'
  | 'START_TIME'
  | 'END_TIME'
  | 'EMPLOYEE'
  | 'JOB'
  | 'MASTER_DATE'
  | 'EDIT_DATE'
  | 'OPTIONS';

/** A start time that is not chosen yet is "". */
export type ScheduleForm = Omit<Schedule, 'id' | 'startHourMin' | 'endHourMin'>;

export interface EditorState {
  form: ScheduleForm;
  /** The day that the editor was opened for. */
  currentDate: string;
  /** The day to which an edit of one day applies, or from which that of a series does. */
  lastEditedDate: string;
  /** Once a stored schedule is being edited: how, and the record as it was then. */
  edit?: { mode: EditModes; opened: Schedule };
  dialog?: EditorDialog;
}

export type EditorEvent =
  | { type: 'edit'; mode: EditModes; stored: Schedule }
  | { type: 'change'; fields: Partial<ScheduleForm> }
  | { type: 'weekDay'; weekDay: number }
  | { type: 'startDate' | 'editedDay'; day: string }
  | { type: 'repeat'; repeating: boolean }
  | { type: 'job'; job?: Pick<Job, 'id' | 'address'> }
  | { type: 'open' | 'close'; dialog: EditorDialog };

interface Start {
  currentDate: string;
  userId?: string | null;
  job?: Pick<Job, 'id' | 'address'>;
  /** Its times are offered again. */
  last?: Schedule | null;
}

export function startEditor({ currentDate, userId, job, last }: Start): EditorState {
  const form: ScheduleForm = {
    ...onDay(currentDate),
    startTime: last?.startTime ?? '',
    endTime: last?.endTime,
    jobId: job?.id ?? '',
    address: job?.address ?? '',
    instructions: [],
    employeeIds: userId ? [userId] : [],
    showJobNotes: false,
  };
  return { form, currentDate, lastEditedDate: currentDate };
}

export function editorReducer(state: EditorState, event: EditorEvent): EditorState {
  const { form } = state;
  const change = (fields: Partial<ScheduleForm>): EditorState => {
    const changed = { ...state, form: { ...form, ...fields } };
    // A day that was proposed for an earlier end goes with that end.
    return changed.form.endDate === form.endDate ? changed : { ...changed, lastEditedDate: state.currentDate };
  };
  switch (event.type) {
    case 'edit': {
      const { mode, stored } = event;
      // An object of its own: saves tell one opening from the next by it.
      return {
        ...state,
        edit: { mode, opened: { ...stored } },
        form: getShownSchedule(stored, mode, state.currentDate),
      };
    }
    case 'change':
      return change(event.fields);
    case 'weekDay':
      return change(toggleWeekDay(state, event.weekDay));
    case 'startDate':
      // The picker tells the shown day as it opens: who only looks keeps the other days of the week.
      if (event.day === form.startDate) return state;
      return change(form.repeating ? { startDate: event.day } : onDay(event.day));
    case 'editedDay':
      return { ...state, lastEditedDate: event.day };
    case 'repeat':
      return change(event.repeating ? { repeating: true } : { repeating: false, ...spanOfWeek(form) });
    case 'job': {
      const { job } = event;
      if (!job) return change({ jobId: '', showJobNotes: false });
      return job.id === form.jobId ? state : change({ jobId: job.id, address: job.address ?? '' });
    }
    case 'open':
      return { ...state, dialog: event.dialog, ...(event.dialog === 'MASTER_DATE' && keepWithinSeries(state)) };
    case 'close': {
      // A sheet tells of its closing late, when the next dialog may be open already.
      if (state.dialog !== event.dialog) return state;
      const asksAgain = event.dialog === 'EDIT_DATE' && state.edit?.mode === EditModes.master;
      return { ...state, dialog: asksAgain ? 'MASTER_DATE' : undefined };
    }
  }
}

/** A whole series is edited without the overrides of any day. */
export const getShownSchedule = (stored: Schedule, mode: EditModes | undefined, day: string): Schedule =>
  mode === EditModes.master ? stored : applyScheduleChanges(stored, day);

export const onDay = (day: string) => ({ startDate: day, endDate: day, weekDays: [weekdayOf(day)], repeating: false });

/** A series that is to repeat no more shows its first week, and stands for that of the day from which it changes. */
export function standsForAnyWeek({ form, edit }: EditorState): boolean {
  if (!edit?.opened.repeating || form.repeating) return false;
  return form.startDate === spanOfWeek({ ...form, startDate: edit.opened.startDate }).startDate;
}

/**
 * Whoever ends a series before the day that it was opened on changes it from its last day on, or moves all of it. Where other days
 * have replaced those of its last week, it changes from the first of these on.
 */
function keepWithinSeries(state: EditorState): Partial<EditorState> {
  const { form, edit, lastEditedDate } = state;
  if (!edit || standsForAnyWeek(state) || form.endDate >= lastEditedDate) return {};
  const { startDate, endDate, weekDays } = form;
  const lastWeek = startOfWeek(endDate);
  const last = getScheduleDates({ ...edit.opened, endDate }).at(-1) ?? '';
  const moved = getScheduleDates({ ...edit.opened, startDate, endDate, weekDays }).find((day) => day >= lastWeek);
  const first = last >= lastWeek ? last : (moved ?? last);
  return { lastEditedDate: first > startDate ? first : startDate };
}

function toggleWeekDay({ form, currentDate }: EditorState, weekDay: number): Partial<ScheduleForm> {
  const others = form.weekDays.filter((chosen) => chosen !== weekDay);
  const isRemoved = others.length > 0 && others.length < form.weekDays.length;
  const weekDays = isRemoved ? others : [...others, weekDay].sort((a, b) => a - b);
  const week = spanOfWeek({ ...form, weekDays });
  if (!form.repeating) return { weekDays, ...week };
  if (inSameWeek(form.startDate, form.endDate)) return { weekDays, endDate: week.endDate };
  // A series that is opened in its last week is changed for that week. An end amid its days leaves the others out on purpose.
  const lastDayOf = (chosen: number[]) => spanOfWeek({ ...form, startDate: form.endDate, weekDays: chosen }).endDate;
  const isLastWeek = startOfWeek(currentDate) === startOfWeek(form.endDate);
  const movesAlong = isLastWeek && lastDayOf(form.weekDays) <= form.endDate;
  return { weekDays, endDate: movesAlong ? lastDayOf(weekDays) : form.endDate };
}

/** From the first to the last chosen day of the week in which the schedule starts. */
function spanOfWeek({ startDate, weekDays }: ScheduleForm) {
  const sunday = startOfWeek(startDate);
  return { startDate: addDays(sunday, Math.min(...weekDays)), endDate: addDays(sunday, Math.max(...weekDays)) };
}
