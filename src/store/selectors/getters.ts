import type { RootState } from '../rootReducer';
import { getWorkDaysCaches } from './workDayCaches';

export { getHolidayCache, getPayments, getTimeOffRequestCache, layPayments } from './payments';

// Each returns the stored value itself, so that what is computed from it rests until it changes.

export const getActiveUser = (state: RootState) => state.activeUser.data;
/** A developer views the app as a member, or a company as its owner. */
export const isViewingAs = ({ activeUser }: RootState) =>
  activeUser.isViewingCompany || activeUser.isViewingAsUserId !== null;
export const getFirebaseAuth = (state: RootState) => state.activeUser.firebaseAuth;

export const getCompany = (state: RootState) => state.company.data;
export const getEmployees = (state: RootState) => state.employees.data;
export const getRoles = (state: RootState) => state.roles.data;
export const getSelectedRoleId = (state: RootState) => state.roles.selectedRoleId;

export const getUsersCompanies = (state: RootState) => state.usersCompanies.data;
export const getActiveCompanyPin = (state: RootState) => state.usersCompanies.activeCompanyPin;
export const getUsersCompaniesLoaded = (state: RootState) => state.usersCompanies.loaded;
export const getCompanyInvitesLoaded = (state: RootState) => state.companyInvites.loaded;

export const getAdminTabs = (state: RootState) => state.tabBar.adminTabs;
export const getEmployeeTabs = (state: RootState) => state.tabBar.employeeTabs;
export const getAdminTabsChanged = (state: RootState) => state.tabBar.adminTabsChanged;
export const getEmployeeTabsChanged = (state: RootState) => state.tabBar.employeeTabsChanged;

export const getWorkDaysDailyCache = (state: RootState) => getWorkDaysCaches(state).dailyCache;
export const getRecordedDates = (state: RootState) => state.workDays.recordedDates;
export const getRecordedDatesLoading = (state: RootState) => state.workDays.recordedDatesLoading;
export const getCustomExportSettings = (state: RootState) => state.workDays.customExportSettings;

export const getTotals = (state: RootState) => state.workDayTotals.totals;
export const getTotalsLoading = (state: RootState) => state.workDayTotals.loading;

export const getActiveChatData = (state: RootState) => state.chatMessaging.activeChatData;
export const getUnreadNotifications = (state: RootState) => state.notifications.unread;

export const getJobs = (state: RootState) => state.jobs.data;
export const getClients = (state: RootState) => state.clients.data;
export const getInvoices = (state: RootState) => state.invoices.data;
export const getWorkDayTasksCache = (state: RootState) => state.workDayTasks.cache;
export const getTaskGroupsCache = (state: RootState) => state.taskGroups.cache;

export const getTimeOffPolicies = (state: RootState) => state.timeOff.policies;
export const getTimeOffRequestList = (state: RootState) => state.timeOff.requestList;
export const getTimeOffRequestsByDate = (state: RootState) => state.timeOff.requestsByDate;
export const getTimeOffRequestsByUserByDate = (state: RootState) => state.timeOff.requestsByUserByDate;
export const getTimeOffPendingRequests = (state: RootState) => state.timeOff.pendingRequests;
export const getTimeOffBalances = (state: RootState) => state.timeOff.balances;
