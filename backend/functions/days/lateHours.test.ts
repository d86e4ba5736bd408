import { DAY_MS, HOUR_MS, toDay } from '@/domain/dates/dates';
import { startTestServer } from '../shared/testServer';

const server = await startTestServer(async () => ({ late: (await import('./lateHours')).lateHoursWritten }));
afterAll(server.stop);
const { database } = await import('../shared/firebase');

const pin = 'company';
const yesterday = Date.now() - DAY_MS;
const at = (hours: number) => new Date(yesterday + hours * HOUR_MS).toISOString();

test.each([
  ['are filed beside the hours that a person can have', 'eve', 30, undefined, 8],
  ['do not hold up the server beside thousands that somebody has invented', 'mallory', 900, undefined, undefined],
  ['count from the moment at which somebody has joined', 'ann', 0, 2, 6],
  ["of before somebody had joined are nobody's", 'dave', 0, 9, undefined],
])('late hours %s', async (_, uid, count, joined, hours) => {
  const day = toDay(yesterday);
  const press = (event: string, clock: string, time: string) => ({
    employeeId: uid,
    timestamp: Date.parse(time),
    event,
    clock,
    time,
  });
  const own = Array.from({ length: count }, (_unused, index) => {
    const id = `${uid}-${index}`;
    const editHistory = Array.from({ length: 6 }, () => press('endingTimer', id, at(-2)));
    return {
      id,
      employeeID: uid,
      date: day,
      queryDate: day,
      duration: 0,
      startTime: at(-2),
      endTime: at(-2),
      editHistory,
    };
  });
  await database.ref().update({
    [`Companies/${pin}`]: { pin, owner: 'boss', name: 'Acme' },
    [`FormerMembers/${uid}/${pin}`]: { since: Date.now(), hasLeft: true },
    [`MembershipGaps/${uid}/${pin}/0`]: joined === undefined ? null : yesterday + joined * HOUR_MS,
    ...Object.fromEntries(own.map((workDay) => [`WorkDaysMaster/${pin}/${workDay.id}`, workDay])),
    [`WorkDays/${pin}/${uid}`]: Object.fromEntries(own.map(({ id }) => [id, { queryDate: day }])),
  });
  const clocked = { timerStart: at(0), startTime: at(0), timerEnd: at(8), endTime: at(8), duration: 8 * HOUR_MS };
  const editHistory = [press('startingTimer', 'late', at(0)), press('endingTimer', 'late', at(8))];
  const workDay = { id: `late-${uid}`, employeeID: uid, date: day, queryDate: day, ...clocked, editHistory };
  await database.ref(`LateHours/${uid}/${pin}/late`).set({ isKnown: false, workDay });
  await server.idle();
  const filed = (await database.ref(`WorkDaysMaster/${pin}/late-${uid}/duration`).get()).val();
  expect(filed ? filed / HOUR_MS : undefined).toBe(hours);
  expect((await database.ref(`LateHours/${uid}`).get()).exists()).toBe(false);
});
