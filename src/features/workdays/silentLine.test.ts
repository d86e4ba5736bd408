import { vi } from 'vitest';
import { buildDefaultWorkDay } from '@/domain/workDays/defaultWorkDay';
import { enterOwnCompany, soon } from '@/features/testCompany';
import { setServer } from '@/services/server/serverUrl';
import { noteArrival } from '@/services/server/withTimeLimit';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { findCovering } from '@/store/selectors/followed';
import { startTestServer } from '../../../backend/functions/shared/testServer';
import { addWorkDay, loadWorkDaysEmployee } from '.';

const line = vi.hoisted(() => ({ isSilent: false, reads: 0 }));
vi.mock('./operations/readWorkDays', async (load) => {
  const original = await load<typeof import('./operations/readWorkDays')>();
  const getWorkDays: typeof original.getWorkDays = async (...asked) => {
    if (!line.isSilent) return original.getWorkDays(...asked);
    line.reads++;
    await pause(5);
    throw new Error('timeout');
  };
  return { ...original, getWorkDays };
});

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

const server = await startTestServer();
afterAll(server.stop);
setServer(server);

test('hours whose read a silent line has broken off show once the line is back, and are asked for no more until then', async () => {
  const [office, phone] = [createStore(), createStore()];
  const { pin } = await enterOwnCompany(office);
  phone.dispatch({ type: ActionTypes.CHANGE_COMPANY, company: office.getState().company.data });
  const day = '2024-03-05';
  await office.dispatch(addWorkDay(buildDefaultWorkDay(pin, pin, day, pin, { duration: 60_000 })));
  await server.idle();
  line.isSilent = true;
  phone.dispatch(loadWorkDaysEmployee(pin, { start: day, end: day }, true));
  await soon(() => expect(line.reads).toBeGreaterThan(0));
  await pause(100);
  expect(line.reads).toBe(1);
  line.isSilent = false;
  noteArrival();
  await soon(() => expect(phone.getState().workDays.employeeCache.get(pin)?.get(day)).toHaveLength(1));
  // Its sum shows, and can be paid, once no failure stands.
  const lists = findCovering(phone.getState().workDays.employeeListState.get(pin), { start: day, end: day });
  expect(lists).toEqual([{ valid: true, loading: false, error: null }]);
});
