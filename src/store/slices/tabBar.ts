import type { AppAction } from '../actions';

/** Route names in the order of the tab bar, "more" last. */
export interface TabBarState {
  adminTabs: string[];
  employeeTabs: string[];
  /** The side has tabs of the user's own choice. */
  adminTabsChanged: boolean;
  employeeTabsChanged: boolean;
}

export const defaultAdminTabs = ['planner', 'chat', 'jobs', 'employees', 'more'];
export const defaultEmployeeTabs = ['my-hours', 'chat', 'jobs', 'more'];

export const initialState: TabBarState = {
  adminTabs: defaultAdminTabs,
  employeeTabs: defaultEmployeeTabs,
  adminTabsChanged: false,
  employeeTabsChanged: false,
};

export function tabBar(state = initialState, action: AppAction): TabBarState {
  switch (action.type) {
    case 'CHANGE_ADMIN_TABS':
      return { ...state, adminTabs: action.tabs, adminTabsChanged: true };
    case 'CHANGE_EMPLOYEE_TABS':
      return { ...state, employeeTabs: action.tabs, employeeTabsChanged: true };
    case 'SET_DEFAULT_TABS':
      return initialState;
    default:
      return state;
  }
}
