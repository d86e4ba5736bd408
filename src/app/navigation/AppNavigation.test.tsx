import { act, fireEvent, waitFor } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { renderInScreen } from '@/components/renderInScreen';
import { navigationRef, rootNavigation } from '@/services/navigation/navigationRef';
import { ActionTypes } from '@/store/actionTypes';
import { type AppStore, createStore } from '@/store/createStore';
import { NavigationRoot } from './NavigationRoot';

const empty = vi.hoisted(
  () => (screens: object) => Object.fromEntries(Object.keys(screens).map((name) => [name, () => null])),
);
vi.mock('./screens', async (original) => ({
  stackScreens: empty((await original<typeof import('./screens')>()).stackScreens),
}));
vi.mock('./tabScreens', async (original) => ({
  tabScreens: empty((await original<typeof import('./tabScreens')>()).tabScreens),
}));

test('an address waits for the sign-in and the first company; what one company refuses, the next does not open', () => {
  const store = createStore();
  const { dispatch } = store;
  const enter = (pin: string, owner: string) => {
    act(() => void dispatch({ type: ActionTypes.SET_COMPANY_ACTIVE, companyPin: pin }));
    act(() => void dispatch({ type: ActionTypes.CHANGE_COMPANY, company: { pin, owner, name: pin } }));
  };

  dispatch({ type: ActionTypes.FIREBASE_AUTH_INACTIVE });
  const { unmount } = open('/about', store);
  expect(screens()).toEqual(['login']);
  act(() => {
    dispatch({ type: ActionTypes.FIREBASE_AUTH_ACTIVE, activeUser: { id: 'ann', email: '', emailVerified: true } });
  });
  expect(screens()).toEqual(['loading']);
  act(() => {
    dispatch({ type: ActionTypes.COMPANY_INVITES_SUCCESS, companyInvites: [] });
    dispatch({ type: ActionTypes.USERS_COMPANIES_LOADED, companies: {} });
  });
  expect(screens()).toEqual(['manage-companies']);
  enter("Bob's", 'bob');
  expect(screens()).toEqual(['dashboard', 'about']);
  unmount();

  open('/job-workdays?jobId=roof', store);
  expect(screens()).toEqual(['dashboard']);
  vi.spyOn(console, 'error').mockImplementation(() => {});
  act(() => rootNavigation.navigate('employee-planner', { employeeId: 'bob' }));
  enter("Ann's", 'ann');
  expect(screens()).toEqual(['dashboard']);
});

test.each([
  ['ann', 'welcome'],
  ['bob', 'dashboard'],
])('after her try to create a company, Ann enters that of %s on the screen "%s"', (owner, first) => {
  const store = annIn(owner);
  store.dispatch({ type: ActionTypes.WELCOME_OWNER, welcomeOwner: true });
  open('/', store);
  expect(screens()).toEqual([first]);
});

test('the browser’s Back opens the page again from which a tab was opened, and goes on from there', async () => {
  open('/', annIn('ann'));
  const go = async (step: () => void, address: string) => {
    act(step);
    await waitFor(() => expect(window.location.pathname + window.location.search).toBe(address));
  };
  const back = () => window.history.back();

  await go(
    () => rootNavigation.navigate('employee-planner', { employeeId: 'bob' }),
    '/employee-planner?employeeId=bob',
  );
  await go(() => rootNavigation.navigate('export-timesheets'), '/export-timesheets');
  expect(screens()).toEqual(['dashboard']);
  await go(() => rootNavigation.navigate('about'), '/about');
  await go(back, '/export-timesheets');
  await go(back, '/employee-planner?employeeId=bob');
  expect(screens()).toEqual(['dashboard', 'employee-planner']);
  await go(back, '/');
  expect(screens()).toEqual(['dashboard']);
});

test('Back opens no page of the company that was left', async () => {
  const store = annIn('bob');
  open('/', store);
  act(() => rootNavigation.navigate('employee-planner', { employeeId: 'zoe' }));
  await waitFor(() => expect(window.location.pathname).toBe('/employee-planner'));
  act(() => rootNavigation.navigate('export-timesheets'));
  await waitFor(() => expect(window.location.pathname).toBe('/export-timesheets'));
  act(() => void store.dispatch({ type: ActionTypes.SET_COMPANY_ACTIVE, companyPin: 'carl' }));
  const company = { pin: 'carl', owner: 'carl', name: 'carl', adminIds: ['ann'] };
  act(() => void store.dispatch({ type: ActionTypes.CHANGE_COMPANY, company }));
  await waitFor(() => expect(window.location.pathname).toBe('/'));
  await act(async () => {
    await new Promise((resolve) => setTimeout(resolve, 300));
    window.history.back();
    await new Promise((resolve) => setTimeout(resolve, 300));
  });
  expect(screens()).toEqual(['dashboard']);
});

test('the second press of a double click counts on a screen that has changed its params, not on another one', () => {
  vi.useFakeTimers({ toFake: ['performance'] });
  open('/', annIn('ann'));
  const onClick = vi.fn();
  const click = () => {
    fireEvent.pointerDown(document.body);
    fireEvent.mouseDown(document.body);
    fireEvent.click(document.body, { detail: 1 });
  };
  document.body.addEventListener('click', onClick);
  click();
  act(() => rootNavigation.navigate('employee-planner', { employeeId: 'bob' }));
  click();
  expect(onClick).toHaveBeenCalledTimes(1);
  vi.advanceTimersByTime(500);
  click();
  act(() => navigationRef.setParams({ employeeId: 'carl' }));
  click();
  expect(onClick).toHaveBeenCalledTimes(3);
});

function annIn(owner: string): AppStore {
  const store = createStore();
  const { dispatch } = store;
  dispatch({ type: ActionTypes.FIREBASE_AUTH_ACTIVE, activeUser: { id: 'ann', email: '', emailVerified: true } });
  dispatch({ type: ActionTypes.COMPANY_INVITES_SUCCESS, companyInvites: [] });
  dispatch({ type: ActionTypes.USERS_COMPANIES_LOADED, companies: {} });
  dispatch({ type: ActionTypes.SET_COMPANY_ACTIVE, companyPin: owner });
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company: { pin: owner, owner, name: owner, adminIds: ['ann'] } });
  return store;
}

function open(address: string, store: AppStore) {
  window.history.replaceState(null, '', address);
  return renderInScreen(
    <Provider store={store}>
      <NavigationRoot />
    </Provider>,
  );
}

const screens = () => navigationRef.getRootState()?.routes.map(({ name }) => name);
