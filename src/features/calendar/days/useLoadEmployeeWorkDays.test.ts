import { act, createElement } from 'react';
import { Provider } from 'react-redux';
import { create } from 'react-test-renderer';
import { vi } from 'vitest';
import { DateKeys } from '@/domain/constants';
import { buildDefaultWorkDay } from '@/domain/workDays/defaultWorkDay';
import { enterOwnCompany, soon } from '@/features/testCompany';
import { addWorkDay } from '@/features/workdays';
import { setServer } from '@/services/server/serverUrl';
import { createStore } from '@/store/createStore';
import { startTestServer } from '../../../../backend/functions/shared/testServer';
import { changeDate } from '../selection';
import { useLoadEmployeeWorkDays } from './useLoadEmployeeWorkDays';

const server = await startTestServer();
afterAll(server.stop);
setServer(server);
vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);

test('closing one of two views of a person leaves the other one live', async () => {
  const store = createStore();
  const { pin } = await enterOwnCompany(store);
  store.dispatch(changeDate(DateKeys.activeUser, '2024-03-05', { start: '2024-03-01', end: '2024-03-15' }));
  const Hours = () => void useLoadEmployeeWorkDays(DateKeys.activeUser, pin);
  const provided = { store, children: createElement(Hours) };
  const open = () => act(async () => create(createElement(Provider, provided)));
  const [first, second] = [await open(), await open()];
  await act(async () => second.unmount());

  // Saved through another store, so that only a listener can bring it here.
  const workDay = buildDefaultWorkDay(pin, pin, '2024-03-05', pin, { duration: 60_000 });
  await createStore(store.getState()).dispatch(addWorkDay(workDay));
  await soon(() => expect(store.getState().workDays.employeeCache.get(pin)?.get('2024-03-05')).toHaveLength(1));
  await act(async () => first.unmount());
});
