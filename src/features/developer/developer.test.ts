import { toDay } from '@/domain/dates/dates';
import { Features } from '@/domain/constants';
import { buildDefaultWorkDay } from '@/domain/workDays/defaultWorkDay';
import { createCompanyInviteLink, updateCompany } from '@/features/account';
import { enterOwnCompany, joinCompanyOf, soon } from '@/features/testCompany';
import { getClockInCache, submitWorkDayTimer } from '@/features/workdays';
import { uploadFile } from '@/services/files/fileStorage';
import { authentication } from '@/services/firebase/auth';
import { callAppServer } from '@/services/server/appServer';
import { setServer } from '@/services/server/serverUrl';
import { lockWritesWhile } from '@/services/server/writeLock';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { isViewingAs } from '@/store/selectors/getters';
import { startTestServer } from '../../../backend/functions/shared/testServer';
import { explain, REFUSAL } from './failures';
import { fetchAnalytics } from './operations/analytics';
import { clearFeature, disableFeature, emailCompanies, findCompany, viewAsCompany } from './operations/companies';

const server = await startTestServer();
afterAll(server.stop);
setServer(server);
const admin = await import('../../../backend/functions/shared/firebase');
const stored = async (path: string) => (await admin.database.ref(path).get()).val();

// Ann owns "Acme" and is an employee of "Bob & Co".
const store = createStore();
const { dispatch, getState } = store;
lockWritesWhile(() => isViewingAs(getState()));
const own = await enterOwnCompany(store);
const other = await joinCompanyOf(await server.connect());
await server.idle();
afterEach(() => void dispatch({ type: ActionTypes.VIEW_AS_RESTORE_USER }));

test('whoever is not on the server’s list is refused by every tool, and told so', async () => {
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company: other });
  await dispatch(fetchAnalytics());
  const failures = await Promise.all(
    [
      findCompany(''),
      dispatch(disableFeature(Features.SCHEDULING)),
      dispatch(clearFeature(Features.SCHEDULING)),
      emailCompanies('News', 'Hello', 'all'),
    ].map((attempt) => attempt.catch((error: unknown) => error)),
  );
  const { data, error } = getState().analytics;
  expect([error, ...failures].map((failure) => explain(failure, 'other'))).toEqual(Array(5).fill(REFUSAL));
  expect(data).toBeNull();
});

test('nothing is written or queued in the name of a member, though the rules would let their admin', async () => {
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company: own });
  dispatch({ type: ActionTypes.VIEW_AS_USER, user: { id: 'joe', name: 'Joe' } });

  const clockIn = submitWorkDayTimer(buildDefaultWorkDay(own.pin, 'joe', toDay(), 'joe', {}));
  await expect(dispatch(clockIn)).rejects.toThrow('read-only');
  expect(await getClockInCache().getCacheAsync()).toEqual({});
  await expect(dispatch(updateCompany({ name: 'Changed' }))).rejects.toThrow('read-only');
  await expect(dispatch(createCompanyInviteLink(own.pin))).rejects.toThrow('read-only');
  await expect(callAppServer('invoices/send', {})).rejects.toThrow('read-only');
  await expect(uploadFile('data:,photo')).rejects.toThrow('read-only');

  dispatch({ type: ActionTypes.VIEW_AS_RESTORE_USER });
  await dispatch(updateCompany({ name: 'Acme' }));
});

test('a developer finds another company, and changes its features while viewing it', async () => {
  await admin.accounts.setCustomUserClaims(own.owner, { developer: true });
  await authentication().currentUser?.getIdToken(true);
  // The new token reaches the database a moment later.
  await soon(async () => expect(await findCompany('B')).toMatchObject(other));
  expect(await findCompany('b')).toBeUndefined();

  dispatch(viewAsCompany(other.owner));
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company: other });
  await dispatch(disableFeature(Features.TIMESHEETS));
  await dispatch(disableFeature(Features.SCHEDULING));
  await dispatch(clearFeature(Features.TIMESHEETS));
  expect(await stored(`Companies/${other.pin}/features`)).toEqual({ scheduling: false });
});
