import { listenCompany, listenToCompanyAccess, loadCompanyInviteLink, loadCompanyInvites } from '@/features/account';
import { resumePendingMessages } from '@/features/chat';
import { listenEmployees, loadRoles } from '@/features/employees';
import { listenClients } from '@/features/jobs/listeners/clients';
import { listenJobDetails, listenJobs } from '@/features/jobs/listeners/jobs';
import { listenToStorageUsed } from '@/features/jobs/listeners/storageUsed';
import { listenToUnreadNotifications } from '@/features/notifications/listeners/unreadNotifications';
import { listenToTaskGroups, listenToWorkDayTasks } from '@/features/tasks';
import { listenToPendingRequests } from '@/features/time-off/listeners/pendingRequests';
import { listenToPayments } from '@/features/workdays/listeners/payments';
import { setCompanyCrashReportAttributes } from '@/services/analytics/identity';
import { getListenersManager, ListenerIds } from '@/services/listeners/listenersManager';
import { ActionTypes } from '@/store/actionTypes';
import { clearCompanyRecords } from '@/store/companySwitch';
import type { AppStore } from '@/store/createStore';
import type { AppThunk } from '@/store/dispatch';
import { getCompany, isAdmin } from '@/store/selectors';
import { noteAppVersion } from './appVersion';
import { groupListeners, type Listen } from './listenerGroups';
import type { Step } from './steps';

/** What every member of the active company sees. */
const companyListens: readonly Listen[] = [
  () => (dispatch, getState) => dispatch(listenCompany(getCompany(getState()).pin)),
  listenEmployees,
  listenClients,
  listenJobs,
  listenToStorageUsed,
  listenToWorkDayTasks,
  listenToTaskGroups,
  listenToUnreadNotifications,
];

/** What only its admins see besides. */
const adminListens: readonly Listen[] = [listenJobDetails, listenToPendingRequests, listenToPayments];

export type Operations = Readonly<Record<Step, () => void>>;

export function createOperations(
  { dispatch, getState }: Pick<AppStore, 'dispatch' | 'getState'>,
  tellOfRounding?: () => void,
): Operations {
  const listeners = getListenersManager();
  const company = groupListeners(dispatch, companyListens);
  const admin = groupListeners(dispatch, adminListens);

  /** A failure stands in the state, from which the next steps follow. */
  const start = (operation: AppThunk<Promise<unknown>>) => void dispatch(operation).catch(() => {});

  return {
    loadCompanyInvites: () => start(loadCompanyInvites()),
    listenToCompanyAccess: () => dispatch(listenToCompanyAccess()),
    stopCompanyAccess: () => listeners.removeListener(ListenerIds.COMPANY_ACCESS),

    enterCompany() {
      void setCompanyCrashReportAttributes(getCompany(getState()));
      void noteAppVersion(isAdmin(getState()), tellOfRounding);
    },
    listenToCompany() {
      company.start();
      start(resumePendingMessages());
      start(loadRoles());
    },
    loadRoles: () => start(loadRoles()),
    leaveCompany() {
      admin.stop();
      company.stop();
      // Screens may have left some. The list of the user's companies goes on: it is not the company's.
      listeners.removeAllListeners(ListenerIds.COMPANY_ACCESS);
    },
    clearCompanyRecords: () => dispatch(clearCompanyRecords()),

    listenAsAdmin() {
      admin.start();
      start(loadCompanyInviteLink());
    },
    stopAdminListeners() {
      admin.stop();
      dispatch({ type: ActionTypes.TIME_OFF_PENDING_REQUESTS_LOADED, requests: [] });
      dispatch({ type: ActionTypes.LOAD_COMPANY_INVITE_LINK_SUCCESS, link: null });
    },
  };
}
