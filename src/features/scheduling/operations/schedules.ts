import { ref, update } from 'firebase/database';
import { arrayDiff } from '@/domain/utils/collections';
import { EditModes } from '@/domain/constants';
import { extractError } from '@/domain/utils/errors';
import type { Schedule } from '@/domain/records/schedule';
import { addToScheduleDeletedDates, getScheduleDates, scheduleHasMaster } from '@/domain/schedules/scheduleDates';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { database } from '@/services/firebase/database';
import { requireConnection, saveOnline } from '@/services/server/saveOnline';
import type { AppAction } from '@/store/actions';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getActiveUser, getCompany } from '@/store/selectors/getters';
import { getSchedule } from './getSchedule';
import { nextVersion, planScheduleEdit, type ScheduleChange, type ScheduleEdit, schedulePaths } from './scheduleEdit';

// The outcome of each operation lands in the store. `opened` is a schedule as its editor began with it: what others
// changed since then stays. An editor keeps its new id until it closes, so that a second try makes no second schedule.

/** Saves a new schedule, or an edited one under its own id. */
export function addSchedule(schedule: Schedule, opened?: Schedule | null): AppThunk<Promise<void>> {
  const mode = scheduleHasMaster(opened) ? EditModes.master : EditModes.single;
  return save('addSchedule', {
    request: { type: ActionTypes.ADD_SCHEDULE_REQUEST, schedule, oldSchedule: opened },
    failure: ActionTypes.ADD_SCHEDULE_REQUEST_FAILURE,
    plan: async (pin) =>
      opened
        ? planStored(pin, { opened, edited: schedule, day: opened.startDate, mode })
        : [{ before: null, after: schedule }],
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
    plan: (pin) => planStored(pin, { opened, edited: { ...edited, id: newId }, day, mode: EditModes.master }),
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
    plan: (pin) => planStored(pin, { opened, edited: schedule, day, mode: EditModes.single }),
  });
}

/** Deletes a schedule with all its days. */
export function deleteSchedule(schedule: Schedule): AppThunk<Promise<void>> {
  return save('deleteSchedule', {
    request: { type: ActionTypes.DELETE_SCHEDULE_REQUEST, schedule },
    failure: ActionTypes.DELETE_SCHEDULE_REQUEST_FAILURE,
    plan: async () => [{ before: schedule, after: null }],
  });
}

/** Takes one day out of a series. */
export function deleteMasterScheduleSingleDate(opened: Schedule, day: string): AppThunk<Promise<void>> {
  const schedule = addToScheduleDeletedDates(opened, day);
  return save('deleteMasterScheduleSingleDate', {
    request: { type: ActionTypes.DELETE_MASTER_SINGLE_SCHEDULE_REQUEST, schedule, oldSchedule: opened },
    failure: ActionTypes.DELETE_MASTER_SINGLE_SCHEDULE_REQUEST_FAILURE,
    shortened: ActionTypes.DELETE_MASTER_SINGLE_SCHEDULE_REQUEST_SUCCESS,
    plan: (pin) => planStored(pin, { opened, edited: null, day, mode: EditModes.single }),
  });
}

interface Save {
  request: AppAction;
  failure:
    | 'ADD_SCHEDULE_REQUEST_FAILURE'
    | 'DELETE_SCHEDULE_REQUEST_FAILURE'
    | 'DELETE_MASTER_SINGLE_SCHEDULE_REQUEST_FAILURE';
  /** What tells of a schedule that stays. */
  shortened?: 'DELETE_MASTER_SINGLE_SCHEDULE_REQUEST_SUCCESS';
  plan(pin: string): Promise<ScheduleChange[]>;
}

function save(event: string, { request, failure, shortened, plan }: Save): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    void logFirebaseEvent(event);
    const { pin } = getCompany(getState());
    const submittedBy = getActiveUser(getState()).id ?? undefined;
    if (!pin) return void dispatch({ type: failure, error: 'no_company' });
    dispatch(request);
    try {
      await requireConnection();
      const changes = (await plan(pin)).map((change) => stamp(change, submittedBy));
      await saveOnline(() => update(ref(database()), schedulePaths(pin, changes)));
      for (const change of changes) dispatch(forCompany(pin, tellOf(change, shortened)));
    } catch (error) {
      dispatch(forCompany(pin, { type: failure, error: extractError(error) }));
    }
  };
}

async function planStored(pin: string, edit: Omit<ScheduleEdit, 'stored'>): Promise<ScheduleChange[]> {
  const stored = await getSchedule(pin, edit.opened.id);
  if (stored) return planScheduleEdit({ ...edit, stored });
  if (edit.edited) throw new Error('schedule-not-found');
  return [{ before: edit.opened, after: null }];
}

function stamp({ before, after }: ScheduleChange, submittedBy: string | undefined): ScheduleChange {
  if (!after) return { before, after };
  return { before, after: { ...after, submittedBy, updatedAt: nextVersion(before) } };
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
