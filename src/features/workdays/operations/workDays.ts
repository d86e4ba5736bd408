import { extractError } from '@/domain/utils/errors';
import type { Company } from '@/domain/records/company';
import type { WorkDay } from '@/domain/records/workDay';
import { requireConnection } from '@/services/server/saveOnline';
import type { AppAction } from '@/store/actions';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getActiveUser, getCompany } from '@/store/selectors/getters';
import { getClockInCache } from '../offline/clockInCache';
import { fileRecord } from './clock';
import { DoubleHours } from './doubleHours';
import { editWorkDayApi, type SavedWorkDay } from './workDayApi';

/**
 * A form keeps the id of its work day until it closes, so that a second try makes no second record. Where it meets hours of which
 * it has not `told` yet, it fails with `DoubleHours`.
 */
export const addWorkDay = (workDay: WorkDay, told?: readonly string[]): AppThunk<Promise<void>> =>
  save('ADD_WORK_DAY', workDay, async (company, tell) => {
    const { saved } = await editWorkDayApi(company, workDay, undefined, undefined, told);
    for (const record of saved) tell({ type: ActionTypes.ADD_WORK_DAY_SUCCESS, workDay: record });
  });

/**
 * Saves what was changed of a work day since it was opened as `oldWorkDay`. An editor of a split shift hands over the joined
 * shift that it began with: one half does not tell what the other held then. The half itself, as it was `listed`, leads to both.
 * Fails with `DoubleHours` as a new one does, and resolves to what its form did not show.
 */
export const editWorkDay = (
  workDay: WorkDay,
  oldWorkDay: WorkDay,
  listed = oldWorkDay,
  told?: readonly string[],
): AppThunk<Promise<Pick<SavedWorkDay, 'needsPayCheck' | 'correctedByBoth'>>> =>
  save('EDIT_WORK_DAY', workDay, async (company, tell, submittedBy = workDay.submittedBy) => {
    await getClockInCache().settle(oldWorkDay);
    const result = await editWorkDayApi(company, { ...workDay, submittedBy }, oldWorkDay, listed, told);
    tellOf(result, oldWorkDay).forEach(tell);
    return result;
  });

function save<Result>(
  type: 'ADD_WORK_DAY' | 'EDIT_WORK_DAY',
  workDay: WorkDay,
  write: (company: Company, tell: (action: AppAction) => void, account?: string) => Promise<Result>,
): AppThunk<Promise<Result>> {
  return async (dispatch, getState) => {
    const company = getCompany(getState());
    const tell = (action: AppAction) => dispatch(forCompany(company.pin, action));
    dispatch({ type: `${type}_REQUEST`, workDay });
    try {
      await requireConnection();
      return await write(company, tell, getActiveUser(getState()).id ?? undefined);
    } catch (error) {
      // The list behind the form shows what it tells of.
      const found = error instanceof DoubleHours ? error.found : [];
      for (const other of found) dispatch(fileRecord(company.pin, other, other));
      tell({ type: `${type}_FAILURE`, workDay, error: extractError(error) });
      throw error;
    }
  };
}

/** Deletes a work day, also without a connection: the server hears of it later. */
export function deleteWorkDay(workDay: WorkDay): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    dispatch({ type: ActionTypes.WORK_DAYS_DELETE_REQUEST, workDay });
    try {
      const account = getActiveUser(getState()).id ?? undefined;
      const deleted = { ...workDay, company: pin, updatedAt: Date.now() };
      const event = { workDay: deleted, opened: workDay, account, deleted: true };
      const left = (await getClockInCache().save(event)) ?? [];
      dispatch(forCompany(pin, { type: ActionTypes.WORK_DAYS_DELETE_REQUEST_SUCCESS, workDay }));
      for (const record of left) dispatch(fileRecord(pin, record, record));
    } catch (error) {
      const failure = { type: ActionTypes.WORK_DAYS_DELETE_REQUEST_FAILURE, workDay, error: extractError(error) };
      dispatch(forCompany(pin, failure));
      throw error;
    }
  };
}

/** An edit may split a shift or join its halves. */
function tellOf({ saved, replaced }: SavedWorkDay, oldWorkDay: WorkDay): AppAction[] {
  const tell = (workDay?: WorkDay, old?: WorkDay): AppAction => ({
    type: ActionTypes.EDIT_WORK_DAY_SUCCESS,
    workDay,
    oldWorkDay: old,
  });
  const oldOf = ({ id }: WorkDay) => (id === oldWorkDay.id ? oldWorkDay : replaced.find((old) => old.id === id));
  const gone = replaced.filter(({ id }) => !saved.some((record) => record.id === id));
  return [...saved.map((record) => tell(record, oldOf(record))), ...gone.map((old) => tell(undefined, oldOf(old)))];
}
