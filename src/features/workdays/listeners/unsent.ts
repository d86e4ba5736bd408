import { instantOf } from '@/domain/dates/dates';
import type { WorkDay } from '@/domain/records/workDay';
import { LONGEST_SHIFT } from '@/domain/workDays/limits';
import { fileWorkDay } from '@/domain/workDays/workDayPaths';
import { listenToConnection } from '@/services/firebase/database';
import type { Stop } from '@/services/listeners/listenersManager';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import type { RootState } from '@/store/rootReducer';
import { isAdmin } from '@/store/selectors/company';
import { getActiveUser, getCompany } from '@/store/selectors/getters';
import type { UnsentWorkDays } from '@/store/actions/workDays';
import { getClockInCache } from '../offline/clockInCache';
import { type ClockInCacheEntry, type ClockInEntries, toRecord } from '../offline/entries';

/** On a slow line, it takes seconds until the connection to the server stands. Later, what waits for it shows as waiting. */
const CONNECTING_MS = 10_000;

/**
 * Keeps in the store what the server does not have yet, so that the lists show it whatever they are delivered meanwhile; without
 * a connection also the running clocks that they lack. To be started anew when the device comes online or goes offline.
 */
export function listenToUnsentWorkDays(isOnline: boolean): AppThunk<Stop> {
  return (dispatch, getState) => {
    const { pin } = getCompany(getState());
    let isReached = isOnline;
    let kept: ClockInEntries = {};
    let late: ReadonlySet<string> | undefined;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const show = () => {
      late = findLate(kept, isReached, late);
      const unsent = findUnsent(kept, getState(), isReached, late);
      if (!unsent && !getState().workDays.unsent) return;
      dispatch(forCompany(pin, { type: ActionTypes.WORK_DAYS_UNSENT, unsent }));
    };
    const tell = (reached: boolean) => {
      if (reached === isReached) return;
      isReached = reached;
      show();
    };
    const stopEntries = getClockInCache().listenToEntries((entries) => {
      kept = entries;
      show();
    });
    const stopConnection = listenToConnection((isUp) => {
      clearTimeout(timer);
      if (isUp) tell(isOnline);
      else timer = setTimeout(() => tell(false), CONNECTING_MS);
    });
    return () => {
      clearTimeout(timer);
      stopConnection();
      stopEntries();
    };
  };
}

/**
 * The ids of what shows as waiting until the server has it: what was here when the app was opened or the signal came back, and what
 * finds no connection. All else is only on its way.
 */
function findLate(entries: ClockInEntries, isOnline: boolean, before?: ReadonlySet<string>): ReadonlySet<string> {
  const unsent = Object.values(entries).filter(({ offline }) => offline);
  return new Set(unsent.map(({ id }) => id).filter((id) => !isOnline || !before || before.has(id)));
}

function findUnsent(
  entries: ClockInEntries,
  state: RootState,
  isOnline: boolean,
  late: ReadonlySet<string>,
): UnsentWorkDays | null {
  const company = getCompany(state);
  const account = getActiveUser(state).id;
  const kept = Object.values(entries).filter((entry) => entry.company === company.pin);
  const own = kept.filter((entry) => entry.offline && entry.account === account);
  const unlisted = isOnline ? [] : kept.filter((entry) => isUnlisted(entry, state));
  if (own.length + unlisted.length === 0) return null;
  const file = (workDay: WorkDay) => fileWorkDay(company, workDay);
  const waiting = own
    .filter(({ deleted }) => !deleted)
    .flatMap((entry) => file({ ...toRecord(entry), offline: late.has(entry.id) || entry.refused }));
  return {
    replaced: own.flatMap(({ base }) => (base ? [base, ...file(base)] : [])),
    waiting: [...unlisted.map(toRecord), ...waiting],
  };
}

/** Whether it is a clock of the server's that no list has brought since the app was started. */
function isUnlisted({ offline, startDate, employeeID, queryDate }: ClockInCacheEntry, state: RootState): boolean {
  const { dailyLastLoaded, userLastLoaded } = state.workDays;
  return (
    !offline &&
    instantOf(startDate) >= Date.now() - LONGEST_SHIFT &&
    (isAdmin(state) || employeeID === getActiveUser(state).id) &&
    !dailyLastLoaded.has(queryDate) &&
    !userLastLoaded.has(employeeID)
  );
}
