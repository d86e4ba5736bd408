import { ref, runTransaction, update } from 'firebase/database';
import { extractError } from '@/domain/utils/errors';
import type { Instruction } from '@/domain/records/instruction';
import type { Schedule } from '@/domain/records/schedule';
import { markInstuction } from '@/domain/schedules/changes';
import { database } from '@/services/firebase/database';
import { saveOnline } from '@/services/server/saveOnline';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getActiveUser, getCompany } from '@/store/selectors/getters';
import { getSchedule } from './getSchedule';
import { nextVersion } from './scheduleEdit';

/** Sets or takes away the mark of an instruction, unless somebody else was faster. The outcome lands in the store. */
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
      await saveOnline(() => mark(pin, date, schedule, instruction, userId));
      const saved = await getSchedule(pin, schedule.id);
      if (!saved) throw new Error('schedule-not-found');
      dispatch(forCompany(pin, { type: ActionTypes.EDIT_SCHEDULE_INSTRUCTION_SUCCESS, schedule: saved }));
    } catch (error) {
      dispatch(forCompany(pin, { type: ActionTypes.EDIT_SCHEDULE_INSTRUCTION_FAILURE, error: extractError(error) }));
    }
  };
}

async function mark(pin: string, date: string, schedule: Schedule, shown: Instruction, userId: string): Promise<void> {
  const path = `Schedules/${pin}/${schedule.id}`;
  const isMarked = !shown.isMarked;
  const flip = async (list: string): Promise<boolean> => {
    const { snapshot } = await runTransaction(ref(database(), `${path}/${list}`), (stored: Instruction[] | null) => {
      const isAsShown = stored?.some(({ id, isMarked: now }) => id === shown.id && Boolean(now) !== isMarked);
      return stored && isAsShown ? markInstuction(stored, shown.id, userId) : stored;
    });
    const saved: Instruction[] = snapshot.val() ?? [];
    return saved.some(
      (item) => item.id === shown.id && Boolean(item.isMarked) === isMarked && item.completedBy === userId,
    );
  };
  // A day may have a list of its own; the schedule's follows it.
  const hasOwnList = Boolean(schedule.changes?.[date]?.instructions?.length);
  const lists = hasOwnList ? [`changes/${date}/instructions`, 'instructions'] : ['instructions'];
  const results = await Promise.all(lists.map(flip));
  // Also after a try that set the mark and then broke off.
  if (!results.includes(true)) return;
  const now = nextVersion(schedule);
  const completion = isMarked ? { lastCompletedInstruction: shown.id, instructionsCompletedAt: now } : {};
  await update(ref(database(), path), { submittedBy: userId, lastEditedDate: date, updatedAt: now, ...completion });
}
