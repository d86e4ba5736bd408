import { Platform } from 'react-native';
import { createSelector } from 'reselect';
import { compareVersions } from '@/domain/platform/versions';
import type { TabRoute } from '@/services/navigation/routes';
import { sameItems } from '@/store/keepIdentity';
import type { RootState } from '@/store/rootReducer';
import {
  getAdminTabs,
  getAdminTabsChanged,
  getCompany,
  getEmployeeTabs,
  getEmployeeTabsChanged,
  isAdmin,
  selectActiveUserEmployee,
  selectPendingTimeOffRequests,
  selectUnreadNotificationsCount,
} from '@/store/selectors';
import { allTabs, filterTabRoutes, getMoreListConfig, getTabList, type TabRights } from './catalogue';

/** Companies of this generation and later ones have the bar that members can arrange. */
const FIRST_WITH_OWN_TABS = '4';

export const selectTabs = (state: RootState) => (isAdmin(state) ? getAdminTabs(state) : getEmployeeTabs(state));

export const selectTabsChanged = (state: RootState) =>
  isAdmin(state) ? getAdminTabsChanged(state) : getEmployeeTabsChanged(state);

export const selectTabRights = createSelector(
  [
    isAdmin,
    (state: RootState) => selectActiveUserEmployee(state)?.access,
    (state: RootState) => getCompany(state).employeeAccess,
  ],
  (...rights): TabRights => rights,
);

function hasOwnTabs(state: RootState): boolean {
  const { version } = getCompany(state);
  return selectTabsChanged(state) || (!!version && compareVersions(version, FIRST_WITH_OWN_TABS) >= 0);
}

/** Lists that say the same stay the same, so that the bar does not draw itself again. */
const keepSame = { memoizeOptions: { resultEqualityCheck: sameItems } };

/** The web has the drawer in place of the More tab. */
export function createTabSelectors(isWeb: boolean) {
  /** The routes of the tab bar, whether the member may see them or not. */
  const selectTabRoutes = createSelector([isAdmin, hasOwnTabs, selectTabs], (admin, own, tabs): readonly string[] => {
    const routes = own ? tabs : admin ? fixedAdminTabs : fixedEmployeeTabs;
    return isWeb ? routes.filter((route) => route !== 'more') : routes;
  });

  const selectTabBarTabs = createSelector(
    [selectTabRoutes, selectTabRights],
    (routes, rights) => getTabList(routes, ...rights),
    keepSame,
  );

  const selectDrawerTabs = createSelector(
    [selectTabRoutes, selectTabRights, hasOwnTabs],
    (routes, rights, own) =>
      own && !isWeb ? getTabList(['notifications', 'settings'], ...rights) : getMoreListConfig(routes, ...rights),
    keepSame,
  );

  /** Every tab the member may open, those of the bar first. A right that is withdrawn closes its screen. */
  const selectAllTabs = createSelector(
    [selectTabRoutes, selectTabRights],
    (routes, rights) => [...new Set(filterTabRoutes([...routes, ...allTabs], ...rights))],
    keepSame,
  );

  return { selectTabRoutes, selectTabBarTabs, selectDrawerTabs, selectAllTabs };
}

export const { selectTabRoutes, selectTabBarTabs, selectDrawerTabs, selectAllTabs } = createTabSelectors(
  Platform.OS === 'web',
);

/** How much waits behind the tabs. */
export const selectWaiting = createSelector(
  [selectPendingTimeOffRequests, selectUnreadNotificationsCount],
  (requests, unread): { readonly [Route in TabRoute]?: number } => ({
    'time-off': requests.length,
    notifications: unread,
  }),
);

const fixedAdminTabs = ['planner', 'my-hours', 'chat', 'jobs', 'employees'];
const fixedEmployeeTabs = ['my-hours', 'chat', 'jobs'];
