import { pause } from '@/domain/utils/pause';
import { slowLine } from '../../../e2e/slowLine';
import { call, found } from '../companies/testCompany';
import { startTestServer } from '../shared/testServer';

/** Between the functions and the database, as when the server has much to do. */
let line: Awaited<ReturnType<typeof slowLine>>;
const server = await startTestServer(async () => {
  const [, port = ''] = (process.env.FIREBASE_DATABASE_EMULATOR_HOST ?? '').split(':');
  line = await slowLine(Number(port), 50);
  process.env.FIREBASE_DATABASE_EMULATOR_HOST = `${line.address}:${port}`;
  return import('../index');
});
afterAll(async () => {
  line.close();
  await server.stop();
});

// The SDK loses a transaction beside which its process writes twice. Each later one failed, and totals stayed as they were.
test('changes are forgotten while others come', async () => {
  const { changeTotals, forgetChanges } = await import('./changes');
  const { owner, pin } = await found(server.connect);
  const day = '2024-03-05';
  await call(owner, 'getWorkDayTotals', { companyPin: pin, start: day, end: day });
  const change = () => changeTotals(pin, [day]);
  await change();
  // They look first whether the company stands, and write while the other is on its way.
  await Promise.all([change(), change(), pause(50).then(() => forgetChanges(pin, { [day]: 1 }))]);
});
