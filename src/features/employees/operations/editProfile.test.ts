import { get, ref, update } from 'firebase/database';
import { employeeFromCompany } from '@/domain/company/people';
import { listenCompany, signUp } from '@/features/account';
import { joinCompanyOf, soon } from '@/features/testCompany';
import { setServer } from '@/services/server/serverUrl';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { hasWagesAccess, isAdmin } from '@/store/selectors';
import { startTestServer } from '../../../../backend/functions/shared/testServer';
import { listenEmployees } from '../listeners/employees';
import { editProfile } from './editProfile';

const server = await startTestServer();
afterAll(server.stop);
setServer(server);

test('an admin without the right to wages renames the owner, whose wage stays', async () => {
  const { dispatch, getState } = createStore();
  await dispatch(signUp('ann@people.test', 'correct horse'));
  const ann = getState().activeUser.data.id;
  const bob = await server.connect();
  const company = await joinCompanyOf(bob);
  const { pin } = company;
  await update(ref(bob.database), {
    [`CompaniesUsers/${pin}/${ann}/isAdmin`]: true,
    [`CompaniesUsers/${pin}/${ann}/access`]: { wages: false },
    [`Companies/${pin}/adminIds`]: [ann],
    [`Wages/${pin}/${pin}`]: '50.00',
  });
  dispatch({ type: ActionTypes.SET_COMPANY_ACTIVE, companyPin: pin, company });
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company });
  dispatch(listenCompany(pin));
  dispatch(listenEmployees());
  await soon(() => expect([isAdmin(getState()), hasWagesAccess(getState())]).toEqual([true, false]));

  const opened = employeeFromCompany(getState().company.data);
  await dispatch(editProfile({ ...opened, name: 'Robert', wage: '' }, opened));
  const read = async (path: string) => (await get(ref(bob.database, path))).val();
  expect([await read(`Companies/${pin}/displayName`), await read(`Wages/${pin}/${pin}`)]).toEqual(['Robert', '50.00']);
});
