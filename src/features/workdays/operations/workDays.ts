import { extractError } from '@/domain/utils/errors';
import type { WorkDay } from '@/domain/records/workDay';
import { requireConnection } from '@/services/server/saveOnline';
import type { AppAction } from '@/store/actions';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getActiveUser, getCompany } from '@/store/selectors/getters';
import { getClockInCache } from '../offline/clockInCache';
import { DoubleHours } from './doubleHours';
import { editWorkDayApi, type SavedWorkDay } from './workDayApi';

/**
 * A form keeps the id of its work day until it closes, so that a second try makes no second record. Where it meets hours of which
 * it has not `told` yet, it fails with `DoubleHours`.
 */
export function addWorkDay(workDay: WorkDay, told?: readonly string[]): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const company = getCompany(getState());
    dispatch({ type: ActionTypes.ADD_WORK_DAY_REQUEST, workDay });
    try {
      await requireConnection();
      const { saved } = await editWorkDayApi(company, workDay, undefined, undefined, told);
      for (const record of saved) {
        dispatch(forCompany(company.pin, { type: ActionTypes.ADD_WORK_DAY_SUCCESS, workDay: record }));
      }
    } catch (error) {
      for (const found of tellFound(error)) dispatch(forCompany(company.pin, found));
      const failure = { type: ActionTypes.ADD_WORK_DAY_FAILURE, workDay, error: extractError(error) };
      dispatch(forCompany(company.pin, failure));
      throw error;
    }
  };
}

/**
 * Saves what was changed of a work day since it was opened as `oldWorkDay`. An editor of a split shift hands over the joined
 * shift that it began with: one half does not tell what the other held then. The half itself, as it was `listed`, leads to both.
 * Fails with `DoubleHours` as a new one does, and resolves to what its form did not show.
 */
export function editWorkDay(
  workDay: WorkDay,
  oldWorkDay: WorkDay,
  listed = oldWorkDay,
  told?: readonly string[],
): AppThunk<Promise<Pick<SavedWorkDay, 'needsPayCheck' | 'correctedByBoth'>>> {
  return async (dispatch, getState) => {
    const company = getCompany(getState());
    dispatch({ type: ActionTypes.EDIT_WORK_DAY_REQUEST, workDay, oldWorkDay });
    try {
      await requireConnection();
      await getClockInCache().settle(oldWorkDay);
      const submittedBy = getActiveUser(getState()).id ?? workDay.submittedBy;
      const result = await editWorkDayApi(company, { ...workDay, submittedBy }, oldWorkDay, listed, told);
      for (const success of tellOf(result, oldWorkDay)) dispatch(forCompany(company.pin, success));
      return result;
    } catch (error) {
      for (const found of tellFound(error)) dispatch(forCompany(company.pin, found));
      const failure = { type: ActionTypes.EDIT_WORK_DAY_FAILURE, workDay, error: extractError(error) };
      dispatch(forCompany(company.pin, failure));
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
      for (const record of left) {
        dispatch(forCompany(pin, { type: ActionTypes.UPDATE_WORKDAY, workDay: record, oldWorkDay: record }));
      }
    } catch (error) {
      const failure = { type: ActionTypes.WORK_DAYS_DELETE_REQUEST_FAILURE, workDay, error: extractError(error) };
      dispatch(forCompany(pin, failure));
      throw error;
    }
  };
}

/** The list behind the form shows what it tells of. */
const tellFound = (error: unknown): AppAction[] =>
  error instanceof DoubleHours
    ? error.found.map((workDay) => ({ type: ActionTypes.UPDATE_WORKDAY, workDay, oldWorkDay: workDay }))
    : [];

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
