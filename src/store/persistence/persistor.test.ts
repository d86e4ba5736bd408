import { Map } from 'immutable';
import { afterEach, beforeEach, vi } from 'vitest';
import { addDays, toDay } from '@/domain/dates/dates';
import type { RecordedDate } from '@/domain/records/recordedDate';
import type { Schedule } from '@/domain/records/schedule';
import { ActionTypes } from '../actionTypes';
import { createStore } from '../createStore';
import { initializeState } from '../slices/dates';
import { createKeyValueStorage, type KeyValueStore } from './keyValueStorage';
import { createPersistor } from './persistor';
import type { StateStorage } from './stateStorage';

const today = '2024-03-05';

beforeEach(() => void vi.useFakeTimers({ now: new Date(2024, 2, 5, 9) }));
afterEach(() => void vi.useRealTimers());

const shift: Schedule = {
  id: '',
  startDate: today,
  endDate: today,
  weekDays: [],
  repeating: false,
  startTime: '',
  startHourMin: 8,
  jobId: '',
  address: '',
  employeeIds: ['ann'],
};

/** A device's key-value store, of which one call may fail after a part of it is done. */
function createDevice() {
  const entries = new globalThis.Map<string, string>();
  const device = { entries, failingCall: 0, partDone: 0 };
  const change = async <T>(changes: readonly T[], apply: (change: T) => unknown) => {
    device.failingCall -= 1;
    const fails = device.failingCall === 0;
    changes.slice(0, fails ? Math.round(changes.length * device.partDone) : undefined).forEach(apply);
    if (fails) throw new Error('database or disk is full');
  };
  const store: KeyValueStore = {
    getAllKeys: async () => [...entries.keys()],
    multiGet: async (keys) => keys.map((key) => [key, entries.get(key) ?? null]),
    multiSet: (changes) => change(changes, ([key, value]) => entries.set(key, value)),
    multiRemove: (keys) => change(keys, (key) => entries.delete(key)),
  };
  return Object.assign(device, { openStorage: () => createKeyValueStorage(store, 'v11') });
}

async function start(storage: StateStorage) {
  const store = createStore();
  const persistor = createPersistor(store, storage);
  await persistor.restored;
  return { ...store, ...persistor };
}

const recordedDatesLoaded = (records: [day: string, record: RecordedDate][]) => {
  const dateRange = { start: records[0]?.[0] ?? '', end: records.at(-1)?.[0] ?? '' };
  return {
    type: ActionTypes.RECORDED_DATES_REQUEST_SUCCESS,
    recordedDates: records,
    formattedDateRange: '',
    dateRange,
    extrapolateDateRange: dateRange,
  } as const;
};

test('a restart brings back what is stored of each slice', async () => {
  const device = createDevice();
  const before = await start(device.openStorage());
  const [firstStored, lastStored] = [addDays(today, -31), addDays(today, 31)];
  before.dispatch(
    recordedDatesLoaded([
      [addDays(today, -32), {}],
      [firstStored, { user: { ['\u{1F477}'.repeat(500_000)]: ['w1'] } }],
      [lastStored, { schedule: { user: { ann: ['s1'] } } }],
      [addDays(today, 32), {}],
    ]),
  );
  for (const date of [lastStored, addDays(today, 32)]) {
    const schedule = { ...shift, id: date };
    const scheduleCache: [string, Schedule][] = [[date, schedule]];
    before.dispatch({ type: ActionTypes.LOAD_SCHEDULES_SUCCESS, date, schedules: [date], scheduleCache });
  }
  before.dispatch({ type: ActionTypes.SET_LANGUAGE_LOCALE, locale: 'vi' });
  before.dispatch({ type: ActionTypes.CHANGE_DATE_RANGE_MODE, dateRangeMode: 'MONTHLY' });
  before.dispatch({ type: ActionTypes.CHANGE_DATE, dateKey: 'JOB', currentDate: '2023-01-01' });
  before.dispatch({ type: 'NETWORK_STATUS_CHANGE', connected: false });
  await before.flush();

  const { getState } = await start(device.openStorage());
  expect(getState()).toEqual({
    ...createStore().getState(),
    language: { locale: 'vi' },
    dates: initializeState('MONTHLY'),
    scheduling: {
      ...createStore().getState().scheduling,
      cache: Map({ [lastStored]: { ...shift, id: lastStored } }),
      ids: Map({ [lastStored]: [lastStored] }),
      lastLoaded: Map({ [lastStored]: Date.now() }),
    },
    workDays: {
      ...createStore().getState().workDays,
      recordedDates: before
        .getState()
        .workDays.recordedDates.filter((_, day) => day >= firstStored && day <= lastStored),
    },
  });
  const longest = Math.max(...[...device.entries.values()].map((entry) => Buffer.byteLength(entry)));
  expect(longest).toBeLessThan(2_000_000);
});

test('a burst of changes is written once, and only what it changed', async () => {
  const write = vi.fn<StateStorage['write']>(async () => true);
  const { dispatch } = await start({ read: async () => null, write });
  for (const region of ['de', 'fr', 'no']) dispatch({ type: ActionTypes.SET_DEVICE_REGION, region });
  expect(write).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1000);
  dispatch({ type: ActionTypes.WORK_DAYS_REQUEST, date: today, refresh: true, isListener: false });
  dispatch({ type: ActionTypes.SET_DEVICE_REGION, region: 'it' });
  await vi.advanceTimersByTimeAsync(1000);
  expect(write.mock.calls.map(([{ slices }, isWhole]) => [Object.keys(slices).length > 1, isWhole])).toEqual([
    [true, true],
    [false, false],
  ]);
  expect(JSON.parse(write.mock.lastCall?.[0].slices.app ?? '')).toMatchObject({ region: 'it' });
});

test('a restart finds the last change, and its way out is cut off by no other write', async () => {
  const write = vi.fn<StateStorage['write']>(async () => true);
  const { dispatch, close, flush } = await start({ read: async () => null, write });
  dispatch({ type: ActionTypes.SET_DEVICE_REGION, region: 'de' });
  await close();
  expect(JSON.parse(write.mock.lastCall?.[0].slices.app ?? '')).toMatchObject({ region: 'de' });
  dispatch({ type: ActionTypes.SET_DEVICE_REGION, region: 'it' });
  await flush();
  expect(write).toHaveBeenCalledTimes(1);
});

test('a tab that another one has overtaken writes its whole state', async () => {
  const write = vi.fn<StateStorage['write']>(async () => true);
  const { dispatch, flush } = await start({ read: async () => null, write });
  dispatch({ type: ActionTypes.SET_DEVICE_REGION, region: 'de' });
  await flush();
  write.mockResolvedValueOnce(false);
  dispatch({ type: ActionTypes.SET_DEVICE_REGION, region: 'fr' });
  await flush();
  expect(write).toHaveBeenCalledTimes(3);
  expect(Object.keys(write.mock.calls[2]?.[0].slices ?? {})).toEqual(
    Object.keys(write.mock.calls[0]?.[0].slices ?? {}),
  );
});

// A write makes three calls: the new entries, the head that names them, the removal of the old ones.
test.each([1, 2, 3].flatMap((call) => [0, 0.5, 1].map((partDone) => [call, partDone])))(
  'call %i failing with %f of it done leaves a good state',
  async (failingCall, partDone) => {
    const device = createDevice();
    const { dispatch, flush } = await start(device.openStorage());
    const choose = async (choice: string) => {
      dispatch({ type: ActionTypes.SET_LANGUAGE_LOCALE, locale: choice });
      dispatch({ type: ActionTypes.SET_DEVICE_REGION, region: choice });
      await flush();
    };
    const restart = async () => {
      const { language, app } = (await start(device.openStorage())).getState();
      return [language.locale, app.region];
    };
    await choose('no');
    Object.assign(device, { failingCall, partDone });
    await choose('de');
    expect([
      ['no', 'no'],
      ['de', 'de'],
    ]).toContainEqual(await restart());
    await choose('it');
    expect(await restart()).toEqual(['it', 'it']);
    const { slices } = JSON.parse(device.entries.get('v11') ?? '');
    expect([...device.entries.keys()].sort()).toEqual(['v11', ...Object.values(slices).flat()].sort());
  },
);

test('the state of a company of 200 people is back within 300 ms', async () => {
  vi.useRealTimers();
  const device = createDevice();
  const before = await start(device.openStorage());
  const people = Array.from({ length: 200 }, (_, index) => `${index}`.padStart(36, 'a'));
  const record: RecordedDate = {
    user: Object.fromEntries(people.map((id) => [id, [id]])),
    userTotals: Object.fromEntries(people.map((id) => [id, { duration: 28_800_000 }])),
    job: Object.fromEntries(people.map((id) => [id, [id]])),
    jobTotals: Object.fromEntries(people.map((id) => [id, { [id]: { duration: 28_800_000 } }])),
  };
  before.dispatch(recordedDatesLoaded(Array.from({ length: 63 }, (_, day) => [addDays(toDay(), day - 31), record])));
  await before.flush();
  // The quickest of a few counts: a busy machine may hold up any one.
  const times: number[] = [];
  while (times.length < 5) {
    const began = performance.now();
    const after = await start(device.openStorage());
    times.push(performance.now() - began);
    expect(after.getState().workDays.recordedDates.size).toBe(63);
  }
  expect(Math.min(...times)).toBeLessThan(300);
});
