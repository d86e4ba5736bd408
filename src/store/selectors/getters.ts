import type { RootState } from '../rootReducer';

export const getAdminTabs = (state: RootState) => state.tabBar.adminTabs;
export const getEmployeeTabs = (state: RootState) => state.tabBar.employeeTabs;
export const getAdminTabsChanged = (state: RootState) => state.tabBar.adminTabsChanged;
export const getEmployeeTabsChanged = (state: RootState) => state.tabBar.employeeTabsChanged;
