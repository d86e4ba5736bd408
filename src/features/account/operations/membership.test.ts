import { ref, update } from 'firebase/database';
import { httpsCallable } from 'firebase/functions';
import { joinCompanyOf, soon } from '@/features/testCompany';
import { initTranslations } from '@/i18n';
import en from '@/i18n/tables/en.json';
import { setServer } from '@/services/server/serverUrl';
import { createStore } from '@/store/createStore';
import { startTestServer } from '../../../../backend/functions/shared/testServer';
import { listenToCompanyAccess } from '../listeners/companyAccess';
import { joinCompany, joinErrorText } from './membership';
import { readParting } from './parting';
import { signUp } from './signIn';

const server = await startTestServer();
afterAll(server.stop);
setServer(server);
await initTranslations({ en }, 'en');

test('whoever has typed too many wrong PINs is told to wait', async () => {
  const { dispatch } = createStore();
  await dispatch(signUp('ann@people.test', 'correct horse'));
  const tell = () =>
    dispatch(joinCompany('123456')).then(String, (error: object) => joinErrorText({ ...error, message: 'Refused.' }));
  for (let tries = 0; tries < 10; tries++) expect(await tell()).toBe('Invalid PIN');
  expect(await tell()).toMatch('wait an hour');
});

test('whoever belongs to no company any more learns why: she was laid off, or the company was deleted', async () => {
  const { dispatch, getState } = createStore();
  await dispatch(signUp('bea@people.test', 'correct horse'));
  const bea = getState().activeUser.data.id ?? '';
  const bob = await server.connect();
  const { pin } = await joinCompanyOf(bob);
  expect(await readParting(bea)).toBeNull();
  const employ = (deleted: true | null) => update(ref(bob.database, `CompaniesUsers/${pin}/${bea}`), { deleted });
  await employ(true);
  await soon(async () => expect(await readParting(bea)).toMatchObject({ reason: 'laid_off' }));
  await employ(null);
  await soon(async () => expect(await readParting(bea)).toBeNull());
  await httpsCallable(bob.functions, 'deleteAccount')();
  expect(await readParting(bea)).toMatchObject({ reason: 'company_deleted' });
  // It comes with the empty list.
  const stop = dispatch(listenToCompanyAccess());
  await soon(() =>
    expect(getState().usersCompanies).toMatchObject({ data: {}, loaded: true, parting: { reason: 'company_deleted' } }),
  );
  stop();
});
