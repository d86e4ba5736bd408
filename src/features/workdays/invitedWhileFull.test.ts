import { get, ref } from 'firebase/database';
import { vi } from 'vitest';
import { DAY_MS } from '@/domain/dates/dates';
import type { Company } from '@/domain/records/company';
import { buildDefaultWorkDay } from '@/domain/workDays/defaultWorkDay';
import { ActionTypes } from '@/store/actionTypes';
import { startTestServer } from '../../../backend/functions/shared/testServer';
import { clock, openApp, splitting } from './testApp';

vi.mock('@/services/device/deviceInfo', () => ({ getDeviceInfo: () => null }));

const server = await startTestServer(undefined, undefined, 10_000_000);
afterAll(() => server.stop());
const { firestore } = await import('../../../backend/functions/shared/firebase');

test('whom a company at work invites can sign up and clock in while strangers have filled their room', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => undefined);
  const today = Date.now();
  vi.useFakeTimers({ toFake: ['Date'], now: today - 6 * DAY_MS });
  const boss = await openApp(server);
  await boss.dispatch(boss.account.signUp('boss@work.test', 'correct horse'));
  const pin = boss.getState().activeUser.data.id ?? '';
  const company: Company = { pin, owner: pin, name: 'Acme', ...splitting };
  await boss.dispatch(boss.account.addCompany({ pin, owner: pin, name: 'Acme' }));
  boss.dispatch({ type: ActionTypes.CHANGE_COMPANY, company });
  for (let day = 5; day > 0; day--) {
    vi.setSystemTime(today - day * DAY_MS);
    const date = new Date().toISOString().slice(0, 10);
    const times = { startTime: `${date}T08:00:00+00:00`, endTime: `${date}T09:00:00+00:00` };
    const worked = clock(buildDefaultWorkDay(pin, pin, date, pin, times), {}, times.endTime);
    // A day later the login has run out, and the app may just be connecting again.
    await vi.waitFor(() => boss.dispatch(boss.workDays.addWorkDay(worked)), 20_000);
  }
  vi.useRealTimers();

  const stranger = await openApp(server);
  await stranger.dispatch(stranger.account.signUp('mallory@work.test', 'correct horse'));
  const uid = stranger.getState().activeUser.data.id ?? '';
  const notice = { company: uid, text: 'x'.repeat(100_000) };
  for (let i = 0; i < 20; i++) await firestore.doc(`Notifications/${uid}-${i}`).set(notice);

  const eve = await openApp(server);
  await eve.dispatch(eve.account.signUp('eve@work.test', 'correct horse'));
  const eveId = eve.getState().activeUser.data.id ?? '';
  const link = await boss.dispatch(boss.account.createCompanyInviteLink(pin));
  await eve.account.acceptCompanyInviteLink({ linkId: link?.uid ?? '', name: 'Eve' });
  eve.dispatch({ type: ActionTypes.CHANGE_COMPANY, company });
  const now = new Date().toISOString().replace(/\.\d+Z/, '+00:00');
  const shift = clock(buildDefaultWorkDay(pin, eveId, now.slice(0, 10), eveId), { startingTimer: true }, now);
  await eve.dispatch(eve.workDays.submitWorkDayTimer(shift));
  await vi.waitFor(async () => expect(await eve.workDays.getClockInCache().commitOfflineCache()).toBe(true), 5000);
  const found = await boss.workDays.fetchWorkDays(pin, now.slice(0, 10), now.slice(0, 10));
  expect(Object.values(found).filter(({ employeeID }) => employeeID === eveId)).toHaveLength(1);

  // What a full server turns down arrives once it has room again, on a connection that never drops.
  const ballast = Array.from({ length: 60 }, (_, index) => firestore.doc(`Notifications/${pin}-${index}`));
  for (const document of ballast) await document.set({ company: pin, text: 'x'.repeat(200_000) });
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  const ended = clock(shift, { endingTimer: true }, now);
  await expect(eve.dispatch(eve.workDays.stopWorkDayTimer(ended, shift))).rejects.toMatchObject({ code: 'TOO_BIG' });
  for (const document of ballast) await document.delete();
  const timer = ref(boss.database(), `WorkDayTimers/${pin}/${eveId}`);
  await vi.waitFor(async () => {
    vi.advanceTimersByTime(1000);
    expect((await get(timer)).exists()).toBe(false);
  }, 10_000);
  vi.useRealTimers();
});
