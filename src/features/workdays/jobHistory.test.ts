import { vi } from 'vitest';
import { readValue } from '@/services/firebase/database';
import { setServer } from '@/services/server/serverUrl';
import { savePlaces } from '@/services/server/savePlaces';
import { createStore } from '@/store/createStore';
import { slowLine } from '../../../e2e/slowLine';
import { startTestServer } from '../../../backend/functions/shared/testServer';
import { enterOwnCompany } from '../testCompany';
import { getJobHistory } from './operations/readWorkDays';

// As on a line of 100 kbit/s, five times as fast.
const reading = vi.hoisted(() => ({ hasBegun: false }));
vi.mock('@/services/server/withTimeLimit', async (load) => {
  const original = await load<typeof import('@/services/server/withTimeLimit')>();
  const TIME_LIMIT = original.TIME_LIMIT / 5;
  const withTimeLimit: typeof original.withTimeLimit = (promise, ms = reading.hasBegun ? TIME_LIMIT : undefined) =>
    original.withTimeLimit(promise, ms);
  return { ...original, TIME_LIMIT, withTimeLimit };
});

test('all days of a job arrive on a slow line, and let a save through meanwhile', async () => {
  const server = await startTestServer();
  const line = await slowLine(Number(new URL(server.url).port), 50);
  setServer({ ...server, url: server.url.replace('127.0.0.1', '127.0.0.2') });
  const { pin } = await enterOwnCompany(createStore());
  const text = 'Two bundles of shingles were wet. '.repeat(10);
  const days = Array.from({ length: 500 }, (_, index) => {
    const queryDate = new Date(Date.UTC(2024, 0, index)).toISOString().slice(0, 10);
    const day = { id: `day-${index}`, jobId: 'roof', employeeID: pin, queryDate, notes: [{ id: 'note', text }] };
    return [day.id, day];
  });
  const { database } = await import('../../../backend/functions/shared/firebase');
  await database.ref(`WorkDaysMaster/${pin}`).update(Object.fromEntries(days));

  expect(await readValue(`Companies/${pin}/name`)).toBe('Acme');

  line.rate = 500_000;
  reading.hasBegun = true;
  const history = getJobHistory(pin, 'roof', new AbortController().signal);
  await savePlaces({ [`Companies/${pin}/name`]: 'Roofers' });
  expect(await readValue(`Companies/${pin}/name`)).toBe('Roofers');
  expect(await history).toHaveLength(days.length);
  line.close();
  await server.stop();
});
