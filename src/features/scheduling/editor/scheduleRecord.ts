import { EditModes } from '@/domain/constants';
import { addMonths, daysBetween } from '@/domain/dates/dates';
import type { Schedule } from '@/domain/records/schedule';
import { buildScheduleHourMin } from '@/domain/schedules/changes';
import { getScheduleDates, MAX_SCHEDULE_DAYS } from '@/domain/schedules/scheduleDates';
import { arrayDiff } from '@/domain/utils/collections';
import { changedFields } from '@/domain/utils/mergeChanges';
import { instructionHasContent } from '@/features/instructions';
import type { TextKey } from '@/i18n/keys';
import { partFrom } from '../operations/scheduleEdit';
import { type EditorState, getShownSchedule, onDay, standsForAnyWeek } from './editorState';

export type Refusal = readonly [title: TextKey, message: TextKey];

/** The record that the form stands for. Saving it adds who did so, and when. */
export function buildSchedule({ form, edit, lastEditedDate }: EditorState, id: string): Schedule {
  const instructions = form.instructions?.filter((entry) => entry && instructionHasContent(entry));
  const schedule: Schedule = {
    ...form,
    id,
    repeating: form.repeating && form.endDate !== form.startDate,
    startHourMin: buildScheduleHourMin(form.startTime) ?? 0,
    endTime: form.endTime || null,
    endHourMin: buildScheduleHourMin(form.endTime),
    instructions: instructions?.length ? instructions : null,
    lastEditedDate: edit ? lastEditedDate : null,
  };
  if (edit?.mode !== EditModes.single) return schedule;
  return { ...schedule, ...onDay(lastEditedDate), deletedDates: null, changes: null };
}

/** Whether publishing would change nothing. */
export function isUnchanged(state: EditorState): boolean {
  const { edit, currentDate } = state;
  if (!edit) return false;
  const untouched = {
    ...state,
    form: getShownSchedule(edit.opened, edit.mode, currentDate),
    lastEditedDate: currentDate,
  };
  const changes = changedFields(buildSchedule(untouched, ''), buildSchedule(state, ''));
  return Object.keys(changes).every((field) => field === 'lastEditedDate');
}

/** The first reason for which the form cannot be published. */
export function checkSchedule(state: EditorState): Refusal | undefined {
  const schedule = buildSchedule(state, '');
  const { employeeIds, startDate, endDate, startTime } = schedule;
  if (!employeeIds?.length) return ['common:schedule_incomplete', 'timeSheet:no_employees'];
  if (!state.edit && endDate >= addMonths(startDate, 2)) {
    return ['timeSheet:invalid_schedule', 'timeSheet:new_schedule_for_2_month_only'];
  }
  if (!startTime) return ['common:schedule_incomplete', 'timeSheet:add_start_time'];
  if (daysBetween(startDate, endDate) >= MAX_SCHEDULE_DAYS) {
    return ['timeSheet:invalid_schedule', 'scheduling:two_years_only'];
  }
  if (!standsForAnyWeek(state) && bringsBackOnly(schedule, state.edit))
    return ['timeSheet:invalid_schedule', 'scheduling:day_taken_out'];
  return getScheduleDates(schedule).length > 0 ? undefined : INVALID_DAYS;
}

/** A day that was taken out of a series stays out: it may have a schedule of its own. */
function bringsBackOnly({ deletedDates, ...schedule }: Schedule, edit: EditorState['edit']): boolean {
  if (edit?.mode !== EditModes.master) return false;
  const added = arrayDiff(getScheduleDates(schedule), getScheduleDates({ ...edit.opened, deletedDates: null }));
  return added.length > 0 && added.every((day) => deletedDates?.includes(day));
}

/** An edit of a series needs a day on which it takes effect. Where it was split off, earlier ones belong to the other part. */
export function checkEditedDay(state: EditorState): Refusal | undefined {
  const { form, edit, lastEditedDate } = state;
  const hasEnded = !standsForAnyWeek(state) && form.endDate < lastEditedDate;
  const isBefore = edit?.opened.splitFrom && lastEditedDate < edit.opened.startDate && lastEditedDate < form.startDate;
  return !hasEnded && !isBefore && partFrom(buildSchedule(state, ''), lastEditedDate) ? undefined : INVALID_DAYS;
}

const INVALID_DAYS: Refusal = ['timeSheet:invalid_schedule', 'common:invalid_date'];
