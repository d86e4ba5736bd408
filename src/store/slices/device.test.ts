/*
 * Runs the real store through changes to device settings and then through a sign-out and a change
 * of company, to show that these settings do not belong to the user or the company. A second test
 * covers the reset of the tab bars.
 */
import type { AppAction } from '../actions';
import { ActionTypes } from '../actionTypes';
import { createStore } from '../createStore';

/**
 * Taken from a store of its own, so the dispatches below cannot touch it.
 */
const initial = createStore().getState();

test('the device keeps its preferences through sign-out and a change of company', () => {
  const store = createStore();
  // The order counts. The chosen language sets both locales to `de`, then the second action moves
  // only `locale` to `fr`. Sign-out and change of company come last, when there is something they
  // could wipe.
  const actions: AppAction[] = [
    { type: 'NETWORK_STATUS_CHANGE', connected: false },
    { type: ActionTypes.SET_FIRST_LAUNCH_STATUS, status: false },
    { type: ActionTypes.TOGGLE_TEST_MODE },
    { type: ActionTypes.SET_DEVICE_REGION, region: 'NO' },
    { type: ActionTypes.SET_SIMPLIFIED_CAMERA, enabled: true },
    { type: ActionTypes.DEV_VERIFIED },
    { type: ActionTypes.SET_CONTROLLED_LANGUAGE_LOCALE, locale: 'de' },
    { type: ActionTypes.SET_LANGUAGE_LOCALE, locale: 'fr' },
    { type: ActionTypes.LOCATION_PERMISSION_STATUS, status: { granted: true } },
    { type: 'CHANGE_EMPLOYEE_TABS', tabs: ['jobs', 'more'] },
    { type: ActionTypes.FIREBASE_AUTH_INACTIVE },
    { type: ActionTypes.CHANGE_COMPANY },
  ];
  actions.forEach(store.dispatch);
  expect(store.getState()).toMatchObject({
    network: { connected: false },
    app: {
      testMode: true,
      region: 'NO',
      firstLaunch: false,
      advancedSettings: { simplifiedCameraEnabled: true },
      devVerified: true,
    },
    language: { locale: 'fr', controlledLocale: 'de' },
    permissions: { locationStatus: { granted: true } },
    tabBar: { ...initial.tabBar, employeeTabs: ['jobs', 'more'], employeeTabsChanged: true },
  });
});

test('the default tabs come back on both sides at once', () => {
  const store = createStore();
  store.dispatch({ type: 'CHANGE_ADMIN_TABS', tabs: ['jobs', 'more'] });
  store.dispatch({ type: 'CHANGE_EMPLOYEE_TABS', tabs: ['jobs', 'more'] });
  store.dispatch({ type: 'SET_DEFAULT_TABS' });
  // Comparing the whole slice also covers the marks that say the tabs were changed.
  expect(store.getState().tabBar).toEqual(initial.tabBar);
});
