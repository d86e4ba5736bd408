import { setTimeout as pause } from 'node:timers/promises';
import { callFunction, signed, signUp, type Stranger, times } from '../../embeddedFirebase/testing/wire';
import { startTestServer } from '../shared/testServer';

const server = await startTestServer();
afterAll(server.stop);
const port = Number(new URL(server.url).port);
const { accounts, firestore } = await import('../shared/firebase');

async function found(): Promise<Stranger> {
  const who = await signUp(port);
  await callFunction(port, 'addCompany', who, { data: { pin: who.uid, owner: who.uid, name: 'Acme' } });
  return who;
}

const post = (path: string, who: Stranger, address: string, fields: object, signal?: AbortSignal) =>
  fetch(`${server.url}/api/v1/${path}`, {
    method: 'POST',
    headers: { ...signed(who), 'Content-Type': 'application/json', 'X-Forwarded-For': address },
    body: JSON.stringify({ companyPin: who.uid, ...fields }),
    signal,
  });

function askForReport(who: Stranger, signal?: AbortSignal): Promise<Response> {
  const report = { start: '2026-01-01', end: '2026-01-31', format: 'pdf', email: who.email };
  return post('workDays/exportPayPeriod', who, '198.51.100.7', report, signal);
}

test('an office gets its report while many free accounts ask for long invoices', async () => {
  const [office, ...attackers] = [await found(), ...(await Promise.all(times(8, found)))];
  const lineItems = times(300, (i) => ({ id: `${i}`, description: `Item ${i} `.repeat(20), quantity: '1' }));
  const end = new AbortController();
  let made = 0;
  const attack = attackers.map(async (who) => {
    const invoice = { settings: {}, lineItems, client: 'c', createdBy: who.uid };
    await post('invoices/download', who, '203.0.113.66', { invoice }, end.signal);
    made++;
  });
  await Promise.race(attack);
  expect((await askForReport(office)).status).toBe(200);
  expect(made).toBeLessThan(4);
  end.abort();
  await Promise.allSettled(attack);
});

test('a report whose asker has hung up is neither made nor mailed', async () => {
  const office = await found();
  // Nobody counts the mails to an own address that is verified.
  await accounts.updateUser(office.uid, { emailVerified: true });
  const calls = times(12, () => new AbortController());
  const answers = calls.map(({ signal }) => askForReport(office, signal));
  await Promise.race(answers);
  for (const call of calls) call.abort();
  await Promise.allSettled(answers);
  expect((await askForReport(office)).status).toBe(200);
  expect((await server.messages()).filter(({ to }) => to === office.email).length).toBeLessThan(8);
});

test('an office numbers its invoice while free accounts ask for many numbers beside long invoices', async () => {
  const draft = async (who: Stranger, id: string, description = '') => {
    const invoice = { client: 'ruth', createdBy: who.uid, status: 'draft', lineItems: [{ description }] };
    await firestore.doc(`CompanyInvoices/${who.uid}/Invoices/${id}`).set(invoice);
  };
  const [office, ...attackers] = [await found(), ...(await Promise.all(times(3, found)))];
  await draft(office, 'i0');
  for (const who of attackers) for (const i of times(12, (one) => one)) await draft(who, `i${i}`, 'x'.repeat(900_000));
  const ask = (who: Stranger) => post('invoices/number', who, '203.0.113.66', { invoiceId: 'i0' });
  let answered = 0;
  const attack = attackers.flatMap((who) => times(20, () => ask(who).then(() => answered++)));
  await pause(300);
  expect((await ask(office)).status).toBe(200);
  expect(answered).toBeLessThan(30);
  await Promise.all(attack);
}, 60_000);
