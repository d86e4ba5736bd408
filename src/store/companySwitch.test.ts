import { NO_COMPANY } from '@/domain/records/company';
import { ActionTypes } from './actionTypes';
import { clearCompanyRecords, forCompany } from './companySwitch';
import { createStore } from './createStore';
import type { RootState } from './rootReducer';

const initial = createStore().getState();
const names = Object.keys(initial).filter((name): name is keyof RootState => name in initial);

function mark<Name extends keyof RootState>(state: RootState, name: Name) {
  state[name] = Object.assign({}, state[name], { mark: true });
}

const ofDevice = ['app', 'tabBar', 'language', 'network', 'tips', 'permissions'];

// Of `company` and `notifications` a part stays, see below.
test.each([
  [
    'another company',
    { type: ActionTypes.CHANGE_COMPANY, company: { ...NO_COMPANY, pin: 'b' } },
    [
      ...ofDevice,
      'activeUser',
      'company',
      'notifications',
      'tutorial',
      'usersCompanies',
      'companyInvites',
      'analytics',
    ],
  ],
  ['a sign-out', { type: ActionTypes.FIREBASE_AUTH_INACTIVE }, [...ofDevice, 'notifications']],
] as const)('only these slices outlive %s', (_, action, kept) => {
  const state = { ...initial };
  for (const name of names) mark(state, name);
  const { dispatch, getState } = createStore(state);
  dispatch(action);
  dispatch(clearCompanyRecords());
  expect(names.filter((name) => 'mark' in getState()[name]).sort()).toEqual([...kept].sort());
});

test('nothing of the company left is in the slices that stay', () => {
  const left = { ...NO_COMPANY, pin: 'a', owner: 'ann', name: 'Left Ltd' };
  const { dispatch, getState } = createStore();
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company: left });
  dispatch({ type: ActionTypes.ENABLE_NOTIFICATIONS });
  const data = { companyPin: left.pin };
  dispatch({ type: ActionTypes.NEW_NOTIFICATION, notification: { id: '1', title: left.name, message: '', data } });
  const notice = { id: '1', title: left.name, body: '', timestamp: 1, data, company: left.pin, userIds: [] };
  dispatch({ type: ActionTypes.UPDATE_UNREAD_NOTIFICATIONS, unread: [notice] });
  dispatch({ type: ActionTypes.LOAD_COMPANY_INVITE_LINK_SUCCESS, link: { uid: '1', link: left.name, expiry: 1 } });
  dispatch({ type: ActionTypes.CHANGE_COMPANY });
  dispatch(clearCompanyRecords());
  const { company, companyInvites, notifications, workDayTasks, taskGroups } = getState();
  expect(JSON.stringify([company, companyInvites, notifications])).not.toContain(left.name);
  expect(notifications.enabled).toBe(true);
  // Lists of the next company wait for its own, instead of saying that there are none.
  expect([workDayTasks.loaded, taskGroups.loaded]).toEqual([false, false]);
});

test('what was loaded for a company that the user has left does not arrive', () => {
  const { dispatch, getState } = createStore();
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company: { ...NO_COMPANY, pin: 'b' } });
  const employees = { ann: { id: 'ann', name: 'Ann' } };
  dispatch(forCompany('a', { type: ActionTypes.EMPLOYEE_REQUEST_SUCCESS, employees }));
  expect(getState().employees.data).toEqual({});
  dispatch(forCompany('b', { type: ActionTypes.EMPLOYEE_REQUEST_SUCCESS, employees }));
  expect(getState().employees.data).toEqual(employees);
});
