import { toDay } from '@/domain/dates/dates';
import { extractError } from '@/domain/utils/errors';
import { changedFields } from '@/domain/utils/mergeChanges';
import type { WorkDay } from '@/domain/records/workDay';
import { deriveId } from '@/domain/workDays/derivedIds';
import { getWorkDayNotes } from '@/domain/workDays/notes';
import { fileWorkDay } from '@/domain/workDays/workDayPaths';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import type { RootState } from '@/store/rootReducer';
import { getActiveUser, getCompany } from '@/store/selectors/getters';
import { getClockInCache } from '../offline/clockInCache';
import { mergeWorkDay } from './mergeWorkDay';

// Clock events and small changes. They go through the device's cache: without a connection they succeed all the same and
// are sent later. A clock event has succeeded once the device has it, which `onKept` hears; a refusal can still follow.

/** Clocks in. Where no clock times are recorded, a saved work day can run again: `opened` is that as its editor has it. */
export function submitWorkDayTimer(workDay: WorkDay, onKept?: () => void, opened?: WorkDay): AppThunk<Promise<void>> {
  return (dispatch, getState) => {
    const saved = opened ?? findListed(getState(), workDay);
    const [started, before] = saved?.paid ? [startBeside(saved, workDay), undefined] : [workDay, saved];
    return dispatch(clock('WORK_DAYS_ADD_TIMER')(started, before, onKept));
  };
}

/** A paid day stays as it is. Whoever clocks into it again begins another one, with what was pressed and chosen for that. */
function startBeside(paid: WorkDay, workDay: WorkDay): WorkDay {
  const { employeeID, jobId, submittedBy, editHistory, startDate } = workDay;
  const press = editHistory?.at(-1);
  const id = deriveId(paid.id, `run ${press?.timestamp}`);
  const day = toDay(startDate);
  const known = getWorkDayNotes(paid.notes);
  return {
    ...changedFields<Partial<WorkDay>>(paid, workDay),
    id,
    employeeID,
    jobId,
    submittedBy,
    date: day,
    queryDate: day,
    duration: 0,
    tasks: null,
    paid: null,
    notes: getWorkDayNotes(workDay.notes).filter((note) => !known.some((other) => other.id === note.id)),
    editHistory: press && [{ ...press, clock: id }],
  };
}

export const editWorkDayTimer = clock('WORK_DAYS_EDIT_TIMER');

/** Starts or ends a break. */
export const startStopLunch = clock('WORK_DAYS_START_STOP_LUNCH');

/** Clocks out. */
export const stopWorkDayTimer = clock('WORK_DAYS_END_TIMER');

/** Changes some fields of a work day. */
export function updateWorkDay(
  oldWorkDay: WorkDay,
  change: Partial<WorkDay>,
  onKept?: () => void,
): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    if (!pin) throw new Error('missing-company');
    const account = getActiveUser(getState()).id ?? undefined;
    // Saved over a copy from before the clock-out, it would seem to run again.
    const listed = findListed(getState(), oldWorkDay);
    const opened = listed && (listed.updatedAt ?? 0) > (oldWorkDay.updatedAt ?? 0) ? listed : oldWorkDay;
    const now = Date.now();
    const chosen = 'jobId' in change && { jobChosenAt: now };
    const edited = { ...oldWorkDay, ...change, ...chosen, submittedBy: account, updatedAt: now };
    const workDay = mergeWorkDay(opened, oldWorkDay, edited);
    const file = (record: WorkDay | null, replaced: WorkDay) => dispatch(fileRecord(pin, record, replaced));
    // What waits here is marked by itself.
    const kept = { ...workDay, offline: undefined };
    const event = { workDay: { ...workDay, company: pin }, opened, account };
    // Filed at once: by the time of the answer, a clock-out may have followed.
    const saved = await getClockInCache().save(event, () => {
      file(kept, opened);
      onKept?.();
    });
    if (!saved) return;
    const [first, second] = saved;
    file(first ?? null, kept);
    if (!first) throw new Error('workday-not-found');
    if (second) file(second, second);
  };
}

/** Puts a record into the lists in place of another one, or of none. */
export const fileRecord = (pin: string, workDay: WorkDay | null, oldWorkDay: WorkDay): AppThunk =>
  forCompany(pin, { type: ActionTypes.UPDATE_WORKDAY, workDay, oldWorkDay });

type ClockAction =
  | 'WORK_DAYS_ADD_TIMER'
  | 'WORK_DAYS_EDIT_TIMER'
  | 'WORK_DAYS_START_STOP_LUNCH'
  | 'WORK_DAYS_END_TIMER';

function clock(type: ClockAction) {
  return (workDay: WorkDay, opened: WorkDay | undefined, onKept?: () => void): AppThunk<Promise<void>> =>
    async (dispatch, getState) => {
      const company = getCompany(getState());
      const { pin } = company;
      const oldWorkDay = opened ?? workDay;
      dispatch({ type, workDay, oldWorkDay });
      try {
        if (!pin) throw new Error('missing-company');
        const file = (record: WorkDay | null, replaced: WorkDay) => dispatch(fileRecord(pin, record, replaced));
        // Before the server has them, the halves of a shift already have the ids that it will file them under.
        // What waits here is marked by itself.
        const [kept = workDay, keptSecond] = fileWorkDay(company, { ...workDay, offline: undefined });
        const account = getActiveUser(getState()).id ?? undefined;
        const event = { workDay: { ...workDay, company: pin }, opened, account };
        // The device will send it whatever happens, so nobody waits for the line.
        const saved = await getClockInCache().save(event, () => {
          dispatch(forCompany(pin, { type: `${type}_SUCCESS`, workDay: kept, workDayTimer: kept, oldWorkDay }));
          if (keptSecond) file(keptSecond, keptSecond);
          onKept?.();
        });
        const [first, second] = saved ?? [];
        if (first) file(first, kept);
        if (second) file(second, keptSecond ?? second);
        else if (first && keptSecond) file(first, keptSecond);
        // Somebody else has deleted it.
        if (saved && !first) for (const record of [kept, keptSecond]) if (record) file(null, record);
      } catch (error) {
        dispatch(forCompany(pin, { type: `${type}_FAILURE`, error: extractError(error) }));
        throw error;
      }
    };
}

/** The work day as the lists have it. One that is not on show is not kept up. */
export function findListed({ workDays }: RootState, { id, employeeID, jobId, queryDate }: WorkDay) {
  const { dailyCache, employeeCache, jobCache } = workDays;
  const lists = [dailyCache, employeeCache.get(employeeID), jobCache.get(jobId ?? '')];
  const copies = lists.flatMap((days) => days?.get(queryDate) ?? []).filter((held) => held.id === id);
  return copies.sort((one, other) => (other.updatedAt ?? 0) - (one.updatedAt ?? 0)).at(0);
}
