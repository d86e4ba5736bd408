import type { RootState } from '../rootReducer';

export const getAdminTabs = (state: RootState) => state.tabBar.adminTabs;
export const getEmployeeTabs = (state: RootState) => state.tabBar.employeeTabs;
export const getAdminTabsChanged = (state: RootState) => state.tabBar.adminTabsChanged;
export const getEmployeeTabsChanged = (state: RootState) => state.tabBar.employeeTabsChanged;

export const getWorkDaysDailyCache = (state: RootState) => state.workDays.dailyCache;
export const getRecordedDates = (state: RootState) => state.workDays.recordedDates;
export const getRecordedDatesLoading = (state: RootState) => state.workDays.recordedDatesLoading;
export const getCustomExportSettings = (state: RootState) => state.workDays.customExportSettings;

export const getTotals = (state: RootState) => state.workDayTotals.totals;
export const getTotalsLoading = (state: RootState) => state.workDayTotals.loading;
