import { FirebaseAuthStates } from '@/domain/constants';
import { NO_COMPANY } from '@/domain/records/company';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { createSignInReports, type ReportedUser } from './signInReports';

const ann: ReportedUser = { uid: 'ann', email: 'ann@people.test', emailVerified: false };
const bob: ReportedUser = { uid: 'bob', email: 'bob@people.test', emailVerified: true };

function start() {
  const { dispatch, getState } = createStore();
  const users: string[] = [];
  return { dispatch, getState, users, report: createSignInReports(dispatch, ({ id }) => users.push(id)) };
}

test('passes on each change once', () => {
  const { getState, users, report } = start();
  report(null);
  expect(getState().activeUser.firebaseAuth).toBe(FirebaseAuthStates.INACTIVE);
  const signedOut = getState();
  report(null);
  expect(getState()).toBe(signedOut);

  report(ann);
  report({ ...ann });
  expect(users).toEqual(['ann']);
  report({ ...ann, emailVerified: true });
  expect(getState().activeUser.data).toMatchObject({ id: 'ann', emailVerified: true });
  report(null);
  report(ann);
  expect(users).toEqual(['ann', 'ann', 'ann']);
});

test('another person finds nothing of the last one, also when the last one is only known from the device', () => {
  const { dispatch, getState, report } = start();
  dispatch({
    type: ActionTypes.FIREBASE_AUTH_ACTIVE,
    activeUser: { id: 'ann', email: ann.email, emailVerified: true },
  });
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company: { ...NO_COMPANY, pin: 'ann', owner: 'ann' } });
  const group = { id: 'g', title: 'Painting', tasks: [], instructions: [] };
  dispatch({ type: ActionTypes.TASK_LISTS_LOADING_SUCCESS, taskGroups: [['g', group]] });
  report(ann);
  expect(getState()).toMatchObject({ company: { data: { pin: 'ann' } }, taskGroups: { cache: { size: 1 } } });
  report(bob);
  expect(getState()).toMatchObject({ company: { data: NO_COMPANY }, taskGroups: { cache: { size: 0 } } });
  expect(getState().activeUser).toMatchObject({ lastLoggedInUserId: 'ann', data: { id: 'bob' } });
});

test('a developer who looks at the app as a member stays signed in', () => {
  const { dispatch, getState, report } = start();
  report(ann);
  dispatch({ type: ActionTypes.VIEW_AS_USER, user: { id: 'eve', name: 'Eve' } });
  report({ ...ann, emailVerified: true });
  expect(getState().activeUser).toMatchObject({ isViewingAsUserId: 'eve', data: { id: 'eve' } });
});
