import AsyncStorage from '@react-native-async-storage/async-storage';
import { vi } from 'vitest';
import { WorkDayFormats } from '@/domain/constants';
import { HOUR_MS, instantOf, MINUTE_MS } from '@/domain/dates/dates';
import type { Alert } from '@/domain/platform/alerts';
import type { ClockEventName, WorkDay } from '@/domain/records/workDay';
import { buildDefaultWorkDay } from '@/domain/workDays/defaultWorkDay';
import { replay } from '@/domain/workDays/replay';
import { readLog } from '@/domain/workDays/shiftLog';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { Geocoder } from '../geocoding/geocoder';
import type { ClockEvent } from '../offline/entries';
import { resumePresses } from '../offline/pressedClockIn';
import { submitWorkDayTimer } from '../operations/clock';
import { buildSavedWorkDay } from './buildSavedWorkDay';
import { makeWorkDayOperations } from './workDayOperations';

vi.mock('@/services/analytics/firebaseAnalytics', () => ({ logFirebaseEvent: vi.fn() }));
vi.mock('../operations/clock', () => ({
  submitWorkDayTimer: vi.fn(() => async () => {}),
  stopWorkDayTimer: (_ended: WorkDay, _before: WorkDay, onKept?: () => void) => async () => onKept?.(),
}));
const findTimer = vi.hoisted(() => vi.fn(async () => null));
const save = vi.hoisted(() => vi.fn(async (_press: ClockEvent, onKept: () => void) => onKept()));
vi.mock('../offline/clockInCache', () => ({
  getClockInCache: () => ({
    findTimer,
    save,
    getCacheAsync: async () => ({}),
    announce: (one: object) => one,
  }),
}));

test('the analytics of a clock-in wait for its address, and the clock does not', async () => {
  let answer = (_label: string) => {};
  vi.spyOn(Geocoder, 'geocode').mockReturnValue(new Promise((resolve) => (answer = resolve)));
  const { dispatch } = createStore();
  const company = { pin: 'pin', owner: 'boss', name: 'Acme', locationEnabled: true };
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company });

  await dispatch(makeWorkDayOperations(vi.fn(), vi.fn())).clockIn(
    {
      workDay: buildDefaultWorkDay('pin', 'eve', '2024-03-05', 'eve'),
      employeeId: 'eve',
      gpsPosition: { latitude: 1, longitude: 2 },
    },
    vi.fn(),
  );
  expect(submitWorkDayTimer).toHaveBeenCalledTimes(1);

  answer('Wharf');
  await vi.waitFor(() =>
    expect(logFirebaseEvent).toHaveBeenCalledWith('clock_in', expect.objectContaining({ start_location: 'Wharf' })),
  );
});

test('a clock-in stays in its company when another is opened before it is known whether a clock runs', async () => {
  const { dispatch } = createStore();
  const open = (pin: string) =>
    dispatch({ type: ActionTypes.CHANGE_COMPANY, company: { pin, owner: 'boss', name: 'Acme' } });
  let tell = (_timer: null) => {};
  findTimer.mockClear().mockReturnValueOnce(new Promise((resolve) => (tell = resolve)));
  vi.mocked(submitWorkDayTimer).mockClear();
  open('pin');
  const workDay = buildDefaultWorkDay('pin', 'eve', '2024-03-05', 'eve');
  const clockIn = dispatch(makeWorkDayOperations(vi.fn(), vi.fn())).clockIn({ workDay, employeeId: 'eve' }, vi.fn());
  await vi.waitFor(() => expect(findTimer).toHaveBeenCalled());
  open('other');
  tell(null);
  await clockIn;
  expect(submitWorkDayTimer).not.toHaveBeenCalled();
  expect(save.mock.lastCall?.[0].workDay.company).toBe('pin');
});

test('a clock-out ends a clock-in before it, of which it is not known yet whether it starts a clock', async () => {
  const { dispatch } = createStore();
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company: { pin: 'pin', owner: 'boss', name: 'Acme' } });
  let tell = (_timer: null) => {};
  findTimer.mockClear().mockReturnValueOnce(new Promise((resolve) => (tell = resolve)));
  vi.mocked(submitWorkDayTimer).mockClear();
  const workDay = buildDefaultWorkDay('pin', 'eve', '2024-03-05', 'eve');
  const { clockIn, clockOut } = dispatch(makeWorkDayOperations(vi.fn(), vi.fn()));
  const clockedIn = clockIn({ workDay, employeeId: 'eve' }, vi.fn());
  await vi.waitFor(() => expect(findTimer).toHaveBeenCalled());
  const running = { ...workDay, id: 'early', startDate: '2024-03-05T08:00:00Z' };
  await clockOut({ workDay: running, previousWorkDay: running, employeeId: 'eve', time: Date.now() }, vi.fn());
  tell(null);
  await clockedIn;
  expect([vi.mocked(submitWorkDayTimer).mock.calls, await AsyncStorage.getAllKeys()]).toEqual([[], []]);
});

test.each([
  ['counts from its press', 1, 1],
  ['has no use the next day', 20, 0],
])('a clock-in over which the app was closed %s', async (_is, hours, starts) => {
  const { dispatch } = createStore();
  dispatch({ type: ActionTypes.FIREBASE_AUTH_ACTIVE, activeUser: { id: 'eve', email: null, emailVerified: true } });
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company: { pin: 'pin', owner: 'boss', name: 'Acme' } });
  findTimer.mockClear().mockReturnValueOnce(new Promise(() => {}));
  save.mockClear();
  const workDay = buildDefaultWorkDay('pin', 'eve', '2024-03-05', 'eve');
  void dispatch(makeWorkDayOperations(vi.fn(), vi.fn())).clockIn({ workDay, employeeId: 'eve' }, vi.fn());
  await vi.waitFor(() => expect(findTimer).toHaveBeenCalled());
  const pressed = Date.now();

  vi.useFakeTimers({ now: pressed + hours * HOUR_MS, toFake: ['Date'] });
  resumePresses('bob');
  resumePresses('eve');
  await vi.waitFor(async () => expect(await AsyncStorage.getAllKeys()).toEqual([]));
  vi.useRealTimers();
  expect(save).toHaveBeenCalledTimes(starts);
  for (const [{ workDay: started }] of save.mock.calls) {
    expect(started).toMatchObject({ company: 'pin', employeeID: 'eve' });
    expect(Math.abs(Date.parse(started.startDate ?? '') - pressed)).toBeLessThan(MINUTE_MS);
  }
});

test.each([
  ['eve', '-06:00', '+05:45'],
  ['boss', '-06:00', '-06:00'],
  // Times of before offsets were written out are those of the device.
  ['boss', 'Z', '+05:45'],
])('the clock of Eve, which %s stops, began at %s and ends at %s', (who, place, offset) => {
  const { dispatch, getState } = createStore();
  dispatch({ type: ActionTypes.FIREBASE_AUTH_ACTIVE, activeUser: { id: who, email: null, emailVerified: true } });
  const startDate = `2024-03-05T07:00:00${place}`;
  const running = { ...buildDefaultWorkDay('pin', 'eve', '2024-03-05', 'eve'), startDate, startTime: startDate };
  const time = Date.parse('2024-03-06T00:00:00Z');
  vi.stubEnv('TZ', 'Asia/Kathmandu');
  const { endTime } = buildSavedWorkDay(getState(), running, { event: 'endingTimer', time, employeeId: 'eve' });
  vi.unstubAllEnvs();
  expect([Date.parse(endTime ?? ''), endTime?.slice(-6)]).toEqual([time, offset]);
});

test('a device that has said that there are night shifts is still asked about one of more than a day', async () => {
  vi.spyOn(AsyncStorage, 'getItem').mockResolvedValue('TRUE');
  const { dispatch } = createStore();
  const company = { pin: 'pin', owner: 'boss', name: 'Acme', timeFormatOption: WorkDayFormats.detail };
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company });
  const alert = vi.fn<Alert>((_title, _message, buttons) => buttons?.[0]?.onPress?.());
  const { confirmWorkDay } = dispatch(makeWorkDayOperations(alert, vi.fn()));
  const endSooner = vi.fn();
  const enter = (endTime: string) => {
    const times = { startTime: '2024-03-05T20:00:00Z', endTime };
    const workDay = { ...buildDefaultWorkDay('pin', 'eve', '2024-03-05', 'eve'), ...times };
    return confirmWorkDay({ workDay, employeeId: 'eve', hours: '', minutes: '', endSooner });
  };
  expect(await enter('2024-03-06T02:00:00Z')).toHaveProperty('duration', 6 * HOUR_MS);
  expect(await enter('2024-03-07T02:00:00Z')).toBeUndefined();
  expect(endSooner).toHaveBeenCalledTimes(1);
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company: { ...company, timeFormatOption: WorkDayFormats.simple } });
  const typed = { workDay: buildDefaultWorkDay('pin', 'eve', '2024-03-05', 'eve'), employeeId: 'eve', minutes: '' };
  expect(await confirmWorkDay({ ...typed, hours: '830' })).toBeUndefined();
  expect(alert.mock.calls.map(([, message]) => message)).toEqual([
    'This shift lasts more than a day, until Thursday, 2:00am. Is that right?',
    'This work day has 830 hours. Is that right?',
  ]);
});

test('whoever corrects a night, or enters that of somebody else, is not asked whether they work at night', async () => {
  vi.spyOn(AsyncStorage, 'getItem').mockResolvedValue(null);
  const { dispatch } = createStore();
  const company = { pin: 'pin', owner: 'boss', name: 'Acme', timeFormatOption: WorkDayFormats.detail };
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company });
  dispatch({ type: ActionTypes.FIREBASE_AUTH_ACTIVE, activeUser: { id: 'eve', email: null, emailVerified: true } });
  const alert = vi.fn<Alert>((_title, _message, buttons) => buttons?.[0]?.onPress?.());
  const { confirmWorkDay } = dispatch(makeWorkDayOperations(alert, vi.fn()));
  const night = {
    ...buildDefaultWorkDay('pin', 'eve', '2024-03-05', 'eve'),
    startTime: '2024-03-05T17:00:00Z',
    endTime: '2024-03-06T00:20:00Z',
  };
  const entry = { workDay: { ...night, endTime: '2024-03-06T00:30:00Z' }, employeeId: 'eve', hours: '', minutes: '' };
  expect(await confirmWorkDay(entry)).toBeUndefined();
  expect(alert).toHaveBeenCalledTimes(1);
  expect(await confirmWorkDay({ ...entry, previousWorkDay: night })).toHaveProperty('duration', 7.5 * HOUR_MS);
  expect(await confirmWorkDay({ ...entry, employeeId: 'cal' })).toHaveProperty('duration', 7.5 * HOUR_MS);
  expect(alert).toHaveBeenCalledTimes(1);
});

test('hours that somebody has found right are asked about again only once they are more, or none', async () => {
  const { dispatch } = createStore();
  const company = { pin: 'pin', owner: 'boss', name: 'Acme', timeFormatOption: WorkDayFormats.detail };
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company });
  const alert = vi.fn<Alert>((_title, _message, buttons) => buttons?.[1]?.onPress?.());
  const { confirmWorkDay } = dispatch(makeWorkDayOperations(alert, vi.fn()));
  const startTime = '2024-03-05T07:00:00Z';
  const day = { ...buildDefaultWorkDay('pin', 'eve', '2024-03-05', 'eve'), startTime };
  let previousWorkDay: WorkDay | undefined;
  const asked: number[] = [];
  for (const [end, lunchTime] of [
    ['21', '0'],
    ['21', '30'],
    ['20', '0'],
    ['20', '780'],
    ['22', '0'],
  ]) {
    const workDay = { ...day, ...previousWorkDay, endTime: `2024-03-05T${end}:00:00Z`, lunchTime };
    previousWorkDay = await confirmWorkDay({ workDay, previousWorkDay, employeeId: 'eve', hours: '', minutes: '' });
    asked.push(alert.mock.calls.length);
  }
  expect(asked).toEqual([1, 1, 1, 2, 3]);
});

test.each([
  ['a forgotten break', 0, '21', { lunchTime: '60' }],
  ['a break that was never ended', 0, '21', { lunchTime: '30' }, '480'],
  ['an end that was pressed late', 0, '21', { endTime: '2024-03-05T20:30:00Z' }],
  ['an end that was pressed too early', 1, '21', { endTime: '2024-03-05T21:30:00Z' }],
  ['a break of a clock that ran through the night', 1, '23', { lunchTime: '60' }],
])(
  'whoever corrects a long clock by %s hears so many questions: %i',
  async (_, questions, end, change, lunchTime = '0') => {
    const { dispatch } = createStore();
    const company = { pin: 'pin', owner: 'boss', name: 'Acme', timeFormatOption: WorkDayFormats.detail };
    dispatch({ type: ActionTypes.CHANGE_COMPANY, company });
    const alert = vi.fn<Alert>((_title, _message, buttons) => buttons?.[1]?.onPress?.());
    const { confirmWorkDay } = dispatch(makeWorkDayOperations(alert, vi.fn()));
    const startTime = '2024-03-05T06:30:00Z';
    const endTime = `2024-03-05T${end}:00:00Z`;
    const day = {
      ...buildDefaultWorkDay('pin', 'eve', '2024-03-05', 'eve'),
      startTime,
      endTime,
      timerStart: startTime,
    };
    const duration = instantOf(endTime) - instantOf(startTime) - Number(lunchTime) * MINUTE_MS;
    const clocked = { ...day, lunchTime, duration };
    const entry = {
      workDay: { ...clocked, ...change },
      previousWorkDay: clocked,
      employeeId: 'eve',
      hours: '',
      minutes: '',
    };
    expect(await confirmWorkDay(entry)).toBeDefined();
    expect(alert).toHaveBeenCalledTimes(questions);
  },
);

test('a break that is typed hours after its clock-out ends no shift that has begun on another device since', async () => {
  const { dispatch, getState } = createStore();
  dispatch({ type: ActionTypes.FIREBASE_AUTH_ACTIVE, activeUser: { id: 'eve', email: null, emailVerified: true } });
  const company = { pin: 'pin', owner: 'boss', name: 'Acme', timeFormatOption: WorkDayFormats.detail };
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company });
  const day = '2024-03-05';
  const press = (event: ClockEventName, hour: number, workDay: WorkDay) =>
    buildSavedWorkDay(getState(), workDay, { event, time: new Date(2024, 2, 5, hour).getTime(), employeeId: 'eve' });
  const fresh = () => buildDefaultWorkDay('pin', 'eve', day, 'eve');
  const morning = press('endingTimer', 12, press('startingTimer', 7, fresh()));
  const evening = press('endingLunch', 19, press('startingLunch', 18, press('startingTimer', 15, fresh())));
  dispatch({ type: ActionTypes.WORK_DAYS_REQUEST_SUCCESS, date: day, cache: [[day, [morning, evening]]] });

  const kept = vi.fn<(ended: WorkDay) => void>();
  const { enterBreak } = dispatch(makeWorkDayOperations(vi.fn(), vi.fn()));
  await enterBreak({ workDay: { ...morning, lunchTime: '30' }, previousWorkDay: morning, employeeId: 'eve' }, kept);
  const [first, second] = replay(readLog([kept.mock.calls[0]![0], evening]), []);
  expect([first?.typed?.minutes, second?.end]).toEqual([30, undefined]);
});
