import { onIdTokenChanged } from 'firebase/auth';
import { ref, set } from 'firebase/database';
import { vi } from 'vitest';
import type { Company } from '@/domain/records/company';
import { addCompany, deAuth, leaveCompany, signUp } from '@/features/account';
import { joinCompanyOf } from '@/features/testCompany';
import { authentication } from '@/services/firebase/auth';
import { getListenersManager } from '@/services/listeners/listenersManager';
import { setServer } from '@/services/server/serverUrl';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { startTestServer } from '../../../backend/functions/shared/testServer';
import { createSignInReports } from '../managers/signInReports';
import { followState } from './followState';
import { createOperations } from './operations';

const server = await startTestServer();
afterAll(server.stop);
setServer(server);

const store = createStore();
const { dispatch, getState } = store;

const ofUser = ['company_access'];
const ofCompany = [
  'company',
  'employees',
  'wages',
  'clients',
  'jobs',
  'StorageUsed',
  'work_day_tasks',
  'task_groups',
  'unread_notifications',
];
const ofAdmins: string[] = ['job_details', 'pending_time_off_requests', 'payments'];
const everyId = [...ofUser, ...ofCompany, ...ofAdmins];

/** These and no others, neither in the app nor at the server. */
const expectListeners = (...ids: string[]) =>
  vi.waitFor(
    () => {
      expect(everyId.filter(getListenersManager().listenerExists)).toEqual(ids);
      expect(server.openListeners()).toBe(ids.length);
    },
    { timeout: 5000, interval: 20 },
  );

function enter(company: Company | null) {
  dispatch({ type: ActionTypes.SET_COMPANY_ACTIVE, companyPin: company?.pin ?? null });
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company: company ?? undefined });
}

test('every change of the sign-in and the company leaves exactly the listeners that it should', async () => {
  onIdTokenChanged(
    authentication(),
    createSignInReports(dispatch, () => {}),
  );
  followState(store, createOperations(store));
  await dispatch(signUp('ann@people.test', 'correct horse'));
  await expectListeners(...ofUser);

  const ann = getState().activeUser.data.id ?? '';
  const own: Company = { pin: ann, owner: ann, name: 'Acme' };
  await dispatch(addCompany(own));
  enter(own);
  await expectListeners(...everyId);

  const bob = await server.connect();
  const other = await joinCompanyOf(bob);
  const group = { id: 'g', title: 'Painting', tasks: [], instructions: [] };
  dispatch({ type: ActionTypes.TASK_LISTS_LOADING_SUCCESS, taskGroups: [['g', group]] });
  enter(other);
  expect(getState().taskGroups.cache.size).toBe(0);
  await expectListeners(...ofUser, ...ofCompany);
  await set(ref(bob.database, `Companies/${bob.uid}/name`), 'Bob & Sons');
  await vi.waitFor(() => expect(getState().company.data.name).toBe('Bob & Sons'));

  await leaveCompany(bob.uid, ann);
  await vi.waitFor(() => expect(getState().usersCompanies.activeCompanyPin).toBeNull());
  enter(null);
  await expectListeners(...ofUser);

  enter(own);
  await expectListeners(...everyId);
  await deAuth();
  await expectListeners();
});
