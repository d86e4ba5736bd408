import type { Company } from '@/domain/records/company';
import type { WorkDay } from '@/domain/records/workDay';
import { fileWorkDay } from '@/domain/workDays/workDayPaths';
import type { Stop } from '@/services/listeners/listenersManager';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getActiveUser, getCompany } from '@/store/selectors/getters';
import type { UnsentWorkDays } from '@/store/actions/workDays';
import { getClockInCache } from '../offline/clockInCache';
import { type ClockInEntries, toRecord } from '../offline/entries';

/** Every clock event is unsent for a moment. Only one that stays so shows as waiting. */
const GRACE_MS = 1000;

/** Keeps in the store what waits on this device for a connection, so that the lists show it. */
export function listenToUnsentWorkDays(): AppThunk<Stop> {
  return (dispatch, getState) => {
    const { pin } = getCompany(getState());
    let timer: ReturnType<typeof setTimeout> | undefined;
    const stop = getClockInCache().listenToEntries((entries) => {
      const state = getState();
      const unsent = findUnsent(entries, getCompany(state), getActiveUser(state).id);
      const show = () => dispatch(forCompany(pin, { type: ActionTypes.WORK_DAYS_UNSENT, unsent }));
      clearTimeout(timer);
      if (state.workDays.unsent || (unsent && !state.network.connected)) show();
      else if (unsent) timer = setTimeout(show, GRACE_MS);
    });
    return () => {
      stop();
      clearTimeout(timer);
    };
  };
}

function findUnsent(entries: ClockInEntries, company: Company, account: string | null): UnsentWorkDays | null {
  const own = Object.values(entries).filter(
    (entry) => entry.offline && entry.company === company.pin && entry.account === account,
  );
  if (own.length === 0) return null;
  const file = (workDay: WorkDay) => fileWorkDay(company, workDay);
  return {
    replaced: own.flatMap(({ base }) => (base ? [base, ...file(base)] : [])),
    waiting: own
      .filter(({ deleted }) => !deleted)
      .flatMap((entry) => file(toRecord(entry)))
      .map((workDay) => ({ ...workDay, offline: true })),
  };
}
