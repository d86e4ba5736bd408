import { arrayDiff } from '@/domain/utils/collections';
import { EditModes } from '@/domain/constants';
import { extractError } from '@/domain/utils/errors';
import type { Schedule } from '@/domain/records/schedule';
import { addToScheduleDeletedDates, getScheduleDates, scheduleHasMaster } from '@/domain/schedules/scheduleDates';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { inTurn } from '@/services/server/inTurn';
import { findArrived, recallTries, type Try } from '@/services/server/recallTries';
import { requireConnection } from '@/services/server/saveOnline';
import type { AppAction } from '@/store/actions';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getActiveUser, getCompany } from '@/store/selectors/getters';
import { getSchedule } from './getSchedule';
import {
  isStale,
  nextVersion,
  planScheduleEdit,
  planSecondTry,
  type ScheduleChange,
  type ScheduleEdit,
  schedulePaths,
} from './scheduleEdit';

// `opened` is a schedule as its editor began with it: what others changed since then stays. An editor keeps its new id until
// it closes, so that a second try makes no second schedule. An edit of days that have left the schedule meanwhile fails with
// "schedule-changed".

/** Saves a new schedule, or an edited one under its own id. */
export function addSchedule(schedule: Schedule, opened: Schedule | null = null): AppThunk<Promise<void>> {
  const mode = scheduleHasMaster(opened) ? EditModes.master : EditModes.single;
  return save('addSchedule', {
    request: { type: ActionTypes.ADD_SCHEDULE_REQUEST, schedule, oldSchedule: opened },
    failure: ActionTypes.ADD_SCHEDULE_REQUEST_FAILURE,
    edit: { opened, edited: schedule, day: (opened ?? schedule).startDate, mode },
  });
}

/** Changes a series from a day on. When days before it stay as they are, the rest becomes a schedule with the new id. */
export function editMasterSchedule(
  opened: Schedule,
  edited: Schedule,
  day: string,
  newId: string,
): AppThunk<Promise<void>> {
  return save('editMasterSchedule', {
    request: { type: ActionTypes.ADD_SCHEDULE_REQUEST, schedule: edited, oldSchedule: opened },
    failure: ActionTypes.ADD_SCHEDULE_REQUEST_FAILURE,
    edit: { opened, edited: { ...edited, id: newId }, day, mode: EditModes.master },
  });
}

/** Replaces one day of a series by a schedule with an id of its own. */
export function editMasterScheduleSingleDate(
  schedule: Schedule,
  opened: Schedule,
  day: string,
): AppThunk<Promise<void>> {
  return save('editMasterScheduleSingleDate', {
    request: { type: ActionTypes.ADD_SCHEDULE_REQUEST, schedule, oldSchedule: opened },
    failure: ActionTypes.ADD_SCHEDULE_REQUEST_FAILURE,
    edit: { opened, edited: schedule, day, mode: EditModes.single },
  });
}

/** Deletes a schedule with all its days. */
export function deleteSchedule(schedule: Schedule): AppThunk<Promise<void>> {
  return save('deleteSchedule', {
    request: { type: ActionTypes.DELETE_SCHEDULE_REQUEST, schedule },
    failure: ActionTypes.DELETE_SCHEDULE_REQUEST_FAILURE,
    edit: { opened: schedule, edited: null, day: schedule.startDate, mode: EditModes.master },
  });
}

/** Takes one day out of a series. */
export function deleteMasterScheduleSingleDate(opened: Schedule, day: string): AppThunk<Promise<void>> {
  const schedule = addToScheduleDeletedDates(opened, day);
  return save('deleteMasterScheduleSingleDate', {
    request: { type: ActionTypes.DELETE_MASTER_SINGLE_SCHEDULE_REQUEST, schedule, oldSchedule: opened },
    failure: ActionTypes.DELETE_MASTER_SINGLE_SCHEDULE_REQUEST_FAILURE,
    shortened: ActionTypes.DELETE_MASTER_SINGLE_SCHEDULE_REQUEST_SUCCESS,
    edit: { opened, edited: null, day, mode: EditModes.single },
  });
}

type StoredEdit = Omit<ScheduleEdit, 'stored'>;
type Edit = StoredEdit | { opened: null; edited: Schedule; day: string; mode: EditModes };

interface Save {
  request: AppAction;
  failure:
    | 'ADD_SCHEDULE_REQUEST_FAILURE'
    | 'DELETE_SCHEDULE_REQUEST_FAILURE'
    | 'DELETE_MASTER_SINGLE_SCHEDULE_REQUEST_FAILURE';
  /** What tells of a schedule that stays. */
  shortened?: 'DELETE_MASTER_SINGLE_SCHEDULE_REQUEST_SUCCESS';
  edit: Edit;
}

function save(event: string, { request, failure, shortened, edit }: Save): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    void logFirebaseEvent(event);
    const { pin } = getCompany(getState());
    const submittedBy = getActiveUser(getState()).id ?? undefined;
    try {
      if (!pin) throw new Error('no_company');
      dispatch(request);
      await requireConnection();
      // A second press for the same edit is the same write.
      const name = JSON.stringify([submittedBy, edit]);
      const write = (sent: readonly Try<Schedule>[] = []) =>
        inTurn(pin, ['schedules'], name, async (turn) => {
          if (turn.arrived !== undefined) return readOutcome(pin, edit);
          const planned = await plan(pin, edit, findArrived(sent, turn));
          const changes = planned.map((change, index) => stamp(change, index, submittedBy));
          await turn.write(schedulePaths(pin, changes));
          return changes;
        });
      const { opened, edited } = edit;
      const changes = await (edited
        ? recallTries(opened ?? `Schedules/${pin}/${edited.id}`, edited, write, name)
        : write());
      for (const change of changes) dispatch(forCompany(pin, tellOf(change, shortened)));
    } catch (error) {
      dispatch(forCompany(pin, { type: failure, error: extractError(error) }));
      throw error;
    }
  };
}

async function plan(pin: string, edit: Edit, arrived: Schedule | undefined): Promise<ScheduleChange[]> {
  if (edit.opened) return planStored(pin, { ...edit, arrived });
  // Others may have gone on with what an earlier try has made.
  return arrived ? planStored(pin, { ...edit, opened: arrived }) : [{ before: null, after: edit.edited }];
}

async function planStored(pin: string, edit: StoredEdit): Promise<ScheduleChange[]> {
  const { opened, edited, arrived, mode } = edit;
  // What an earlier press has changed from another day on cannot be told from the rest any more.
  const isFromOtherDay = mode === EditModes.master && arrived && arrived.lastEditedDate !== edited?.lastEditedDate;
  if (isFromOtherDay) throw new Error('schedule-changed');
  const [stored, splitOff] = await Promise.all([
    getSchedule(pin, opened.id),
    edited && edited.id !== opened.id ? getSchedule(pin, edited.id) : null,
  ]);
  if (edited && splitOff) {
    const rest: ScheduleChange = stored ? { before: stored, after: stored } : { before: opened, after: null };
    return [rest, ...planSecondTry({ ...edit, edited, stored: splitOff })];
  }
  if (!stored && edited) throw new Error('schedule-not-found');
  if (stored ? isStale({ ...edit, stored }) : mode === EditModes.single) throw new Error('schedule-changed');
  return stored ? planScheduleEdit({ ...edit, stored }) : [{ before: opened, after: null }];
}

/** What has become since of the records that an edit has changed. */
async function readOutcome(pin: string, { opened, edited }: Edit): Promise<ScheduleChange[]> {
  const schedules = [opened, edited].filter((schedule) => schedule !== null);
  const byId = new Map(schedules.toReversed().map((schedule) => [schedule.id, schedule]));
  const changes = await Promise.all(
    [...byId].map(async ([id, before]) => ({ before, after: await getSchedule(pin, id) })),
  );
  if (edited && changes.every(({ after }) => !after)) throw new Error('schedule-not-found');
  return changes;
}

/** No two records of an edit get the same version: by it, later edits of one are told from those of the other. */
function stamp({ before, after }: ScheduleChange, index: number, submittedBy: string | undefined): ScheduleChange {
  if (!after) return { before, after };
  return { before, after: { ...after, submittedBy, updatedAt: nextVersion(before) + index } };
}

function tellOf({ before, after }: ScheduleChange, type: Save['shortened']): AppAction {
  const oldDates = getScheduleDates(before);
  if (!after) return { type: ActionTypes.DELETE_SCHEDULE_REQUEST_SUCCESS, schedule: before, dates: oldDates };
  if (type) return { type, schedule: after, oldSchedule: before };
  const dates = getScheduleDates(after);
  const removedDates = arrayDiff(oldDates, dates);
  return {
    type: ActionTypes.ADD_SCHEDULE_REQUEST_SUCCESS,
    schedule: after,
    oldSchedule: before,
    dates,
    removedDates,
  };
}
