import { serverTimestamp } from 'firebase/database';
import { extractError } from '@/domain/utils/errors';
import type { Instruction } from '@/domain/records/instruction';
import type { Schedule } from '@/domain/records/schedule';
import { markInstuction } from '@/domain/schedules/changes';
import { getScheduleDates } from '@/domain/schedules/scheduleDates';
import { markPaths, saveMark, withStamps } from '@/features/instructions';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getActiveUser, getCompany } from '@/store/selectors/getters';
import { getSchedule } from './getSchedule';
import { nextVersion } from './scheduleEdit';

/** Sets or takes away the mark of an instruction, unless somebody else was faster. */
export function editScheduleInstruction(
  date: string,
  schedule: Schedule,
  instruction: Instruction,
): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const userId = getActiveUser(getState()).id ?? '';
    dispatch({ type: ActionTypes.EDIT_SCHEDULE_INSTRUCTION_REQUEST, date, schedule, note: instruction.id });
    try {
      await mark(pin, date, schedule.id, instruction, userId);
      const saved = await getSchedule(pin, schedule.id);
      if (!saved) throw new Error('schedule-not-found');
      dispatch(forCompany(pin, { type: ActionTypes.EDIT_SCHEDULE_INSTRUCTION_SUCCESS, schedule: saved }));
    } catch (error) {
      dispatch(forCompany(pin, { type: ActionTypes.EDIT_SCHEDULE_INSTRUCTION_FAILURE, error: extractError(error) }));
      throw error;
    }
  };
}

function mark(pin: string, date: string, scheduleId: string, shown: Instruction, userId: string): Promise<void> {
  const path = `Schedules/${pin}/${scheduleId}`;
  const [marked = shown] = markInstuction([shown], shown.id, userId);
  const completion = marked.isMarked
    ? { lastCompletedInstruction: shown.id, instructionsCompletedAt: serverTimestamp() }
    : {};
  return saveMark<Schedule>(path, (stored) => {
    // An edit of this day has given it a schedule of its own.
    if (!getScheduleDates(stored).includes(date)) throw new Error('schedule-changed');
    // A day may have a list of its own; the schedule's follows it.
    const marks = {
      ...markPaths(`${path}/changes/${date}/instructions`, stored.changes?.[date]?.instructions, marked),
      ...markPaths(`${path}/instructions`, stored.instructions, marked),
    };
    if (Object.keys(marks).length === 0) return {};
    const stamps = { submittedBy: userId, lastEditedDate: date, updatedAt: nextVersion(stored), ...completion };
    return withStamps({ ...marks, ...daysOf(path, stored) }, path, stamps);
  });
}

/** The rules refuse these lines, and all that goes with them, once the schedule has lost days. */
function daysOf(path: string, { endDate, deletedDates }: Schedule): Record<string, null> {
  // A list may have gaps.
  const next = Number(Object.keys(deletedDates ?? []).at(-1) ?? -1) + 1;
  return { [`Expected/${path}/endDate/${endDate}`]: null, [`Expected/${path}/deletedDates/${next}`]: null };
}
