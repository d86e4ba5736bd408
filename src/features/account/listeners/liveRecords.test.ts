import { vi } from 'vitest';
import type { Company } from '@/domain/records/company';
import { setServer } from '@/services/server/serverUrl';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { beginLiveRecords, deliverRecords } from './liveRecords';

/** The wages are on their way. */
vi.mock('@/services/listeners/realtimeListener', () => ({ addRealtimeListener: () => () => {} }));
setServer({ url: 'http://127.0.0.1:9' });
beforeAll(() => void vi.useFakeTimers());
afterAll(() => void vi.useRealTimers());

const ann = { id: 'ann', email: 'ann@people.test', emailVerified: true };
const people = { ann: { id: 'ann', name: 'Ann', isAdmin: true }, bob: { id: 'bob', name: 'Bob' } };

test.each([
  ['all of them', { wages: true }, ['20', '21', '50']],
  ['only the own one, once the right to see them is gone', { wages: false }, ['20', undefined, undefined]],
])('known wages stay until the new ones are there: %s', (_, employeeAccess, wages) => {
  const { dispatch, getState } = createStore();
  const company: Company = { pin: 'olga', owner: 'olga', name: 'Acme', employeeAccess };
  dispatch({ type: ActionTypes.LOGIN_REQUEST_SUCCESS, activeUser: ann });
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company: { ...company, ownerWage: '50' } });
  const known = { ann: { ...people.ann, wage: '20' }, bob: { ...people.bob, wage: '21' } };
  dispatch({ type: ActionTypes.EMPLOYEE_REQUEST_SUCCESS, employees: known });

  beginLiveRecords('olga');
  dispatch(deliverRecords('olga', { company, employees: { ...people, bob: { ...people.bob, name: 'Rob' } } }));
  vi.advanceTimersByTime(5000);
  const { employees, company: shown } = getState();
  expect(employees.data.bob?.name).toBe('Rob');
  expect([employees.data.ann?.wage, employees.data.bob?.wage, shown.data.ownerWage]).toEqual(wages);
});
