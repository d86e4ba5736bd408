import { initTranslations } from '@/i18n';
import en from '@/i18n/tables/en.json';
import { setServer } from '@/services/server/serverUrl';
import { createStore } from '@/store/createStore';
import { startTestServer } from '../../../../backend/functions/shared/testServer';
import { joinCompany, joinErrorText } from './membership';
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
