import { type Alert, presentAlert } from '@/domain/platform/alerts';
import type { WorkDay } from '@/domain/records/workDay';
import { began } from '@/domain/workDays/shiftSpan';
import { t } from '@/i18n';
import type { AppThunk } from '@/store/dispatch';
import { getActiveUser, getCompany } from '@/store/selectors/getters';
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
    forgetClockOut(press, isOver);
    if (!isOver) return;
    const { previousWorkDay, employeeId, time } = press;
    const lost = { ...previousWorkDay, duration: time - began(previousWorkDay) };
    const message = dispatch(shift ? tellEvent('end', shift) : tellEvent('removal', lost));
    presentAlert(alert, dispatch(nameHours(employeeId)), message, t);
  };
}
