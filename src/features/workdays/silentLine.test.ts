import { vi } from 'vitest';
import { buildDefaultWorkDay } from '@/domain/workDays/defaultWorkDay';
import { enterOwnCompany, soon } from '@/features/testCompany';
import { setServer } from '@/services/server/serverUrl';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { startTestServer } from '../../../backend/functions/shared/testServer';
import { addWorkDay, loadWorkDaysEmployee } from '.';

const line = vi.hoisted(() => ({ isSilent: false }));
vi.mock('./operations/readWorkDays', async (load) => {
  const original = await load<typeof import('./operations/readWorkDays')>();
  const getWorkDays: typeof original.getWorkDays = async (...asked) => {
    if (!line.isSilent) return original.getWorkDays(...asked);
    line.isSilent = false;
    throw new Error('timeout');
  };
  return { ...original, getWorkDays };
});

const server = await startTestServer();
afterAll(server.stop);
setServer(server);

test('hours whose read a silent line has broken off show once the line is back', async () => {
  const [office, phone] = [createStore(), createStore()];
  const { pin } = await enterOwnCompany(office);
  phone.dispatch({ type: ActionTypes.CHANGE_COMPANY, company: office.getState().company.data });
  const day = '2024-03-05';
  await office.dispatch(addWorkDay(buildDefaultWorkDay(pin, pin, day, pin, { duration: 60_000 })));
  await server.idle();
  line.isSilent = true;
  phone.dispatch(loadWorkDaysEmployee(pin, { start: day, end: day }, true));
  await soon(() => expect(phone.getState().workDays.employeeCache.get(pin)?.get(day)).toHaveLength(1));
});
