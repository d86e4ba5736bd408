import { instantOf } from '@/domain/dates/dates';
import { type Alert, presentAlert } from '@/domain/platform/alerts';
import type { WorkDay } from '@/domain/records/workDay';
import { CLOCKS_DIFFER } from '@/domain/workDays/limits';
import { stampEntry } from '@/domain/workDays/shiftLog';
import { began, endOf } from '@/domain/workDays/shiftSpan';
import { t } from '@/i18n';
import { notify } from '@/services/reporting/notify';
import type { AppThunk } from '@/store/dispatch';
import { getActiveUser, getCompany } from '@/store/selectors/getters';
import { stopWorkDayTimer } from '../operations/clock';
import { buildSavedWorkDay } from './buildSavedWorkDay';
import { findStanding, forgetClockOut, type PressedClockOut, readClockOuts, readPressedShift } from './pressedClockOut';
import { nameHours, tellEvent } from './useOverruledNotice';

export interface Unanswered {
  press: PressedClockOut;
  /** As it stands now. */
  shift: WorkDay;
}

/** The "Clock Out" over whose question an earlier run of the app was closed. */
export function findUnanswered(alert: Alert): AppThunk<Promise<Unanswered | undefined>> {
  return async (dispatch, getState) => {
    const company = getCompany(getState());
    for (const press of await readClockOuts(getActiveUser(getState()).id ?? '', company.pin ?? '')) {
      const shift = await readPressedShift(press);
      const standing = findStanding(press, shift, company);
      if (shift && (standing === 'lacksBreak' || standing === 'hasBreak')) return { press, shift };
      dispatch(dropOvertaken(press, shift, alert));
    }
    return undefined;
  };
}

/** The press means nothing any more. Where others have ended the shift, or deleted it, whoever has pressed hears what counts. */
export function dropOvertaken(press: PressedClockOut, shift: WorkDay | undefined, alert: Alert): AppThunk {
  return (dispatch, getState) => {
    const isOver = findStanding(press, shift, getCompany(getState())) === 'isOver';
    const forget = () => forgetClockOut(press, isOver);
    const { previousWorkDay, employeeId, time } = press;
    // Nobody could know that she had gone home: the earlier end counts, as of any press that arrives late.
    const isLater = isOver && shift && instantOf(endOf(shift)) - time >= CLOCKS_DIFFER;
    if (isLater) return void dispatch(endAsPressed(press, shift, forget)).catch(notify);
    forget();
    if (!isOver) return;
    const lost = { ...previousWorkDay, duration: time - began(previousWorkDay) };
    const message = dispatch(shift ? tellEvent('end', shift) : tellEvent('removal', lost));
    presentAlert(alert, dispatch(nameHours(employeeId)), message, t);
  };
}

/** With the break that stands. */
function endAsPressed(press: PressedClockOut, shift: WorkDay, onKept: () => void): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { workDay, previousWorkDay, employeeId, time, gpsPosition: position } = press;
    const { lunchTime, breaks, updatedAt = 0 } = shift;
    const save = { event: 'endingTimer', time, employeeId, position, opened: previousWorkDay } as const;
    const ended = buildSavedWorkDay(getState(), { ...workDay, lunchTime, breaks }, save);
    // Stamped as of the press: the device may show the later end by now, and would be taken to have known it.
    const timestamp = stampEntry(time, [previousWorkDay]);
    const editHistory = ended.editHistory?.map((entry, place, { length }) =>
      place === length - 1 ? { ...entry, timestamp } : entry,
    );
    const record = { ...ended, editHistory, updatedAt: Math.max(Date.now(), updatedAt + 1) };
    await dispatch(stopWorkDayTimer(record, previousWorkDay, onKept));
  };
}
