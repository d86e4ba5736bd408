import { createUserWithEmailAndPassword } from 'firebase/auth';
import { doc, getDocFromServer, setDoc } from 'firebase/firestore';
import { authentication } from '@/services/firebase/auth';
import { firestore } from '@/services/firebase/firestore';
import { setServer } from '@/services/server/serverUrl';
import { createStore } from '@/store/createStore';
import { startTestServer } from '../../../../backend/functions/shared/testServer';
import { readCompany } from '../operations/company';
import { createCompany, findRefusal } from './createCompany';
import { startWizard, withCompany } from './wizard';

const server = await startTestServer();
afterAll(server.stop);
setServer(server);

test('a company is made once; another try changes nothing that stands', async () => {
  const { user } = await createUserWithEmailAndPassword(authentication(), 'ann@people.test', 'correct horse');
  const { dispatch, getState } = createStore();
  const owner = { id: user.uid, email: user.email, name: 'Ann ' };
  const wizard = {
    ...withCompany(startWizard(owner, 'DE', 'web'), { name: ' Larkfield ' }),
    interests: ['gps' as const],
  };

  await dispatch(createCompany(wizard));
  expect(getState()).toMatchObject({
    usersCompanies: { activeCompanyPin: user.uid },
    company: { welcomeOwner: true, interests: ['gps'] },
  });
  const checklist = doc(firestore(), 'CompanyOnboardingChecklist', user.uid);
  expect((await getDocFromServer(checklist)).data()).toEqual({ 'create-company': { complete: true } });

  // The answer was lost, and the owner went on elsewhere.
  await setDoc(checklist, { 'pay-period': { complete: true } }, { merge: true });
  await dispatch(createCompany(wizard));

  const later = startWizard(owner, 'US', 'ios', new Date('2030-01-01'));
  const refusal = await dispatch(createCompany(withCompany(later, { name: 'Other' }))).catch((error: object) => error);
  expect(findRefusal({ ...refusal, message: 'Refused.' })).toBe('company:owner_cannot_join');
  expect(getState().company.welcomeOwner).toBe(false);
  expect(await readCompany(user.uid)).toMatchObject({ name: 'Larkfield', displayName: 'Ann', locale: 'DE' });
  expect((await getDocFromServer(checklist)).data()).toHaveProperty('pay-period');
});
