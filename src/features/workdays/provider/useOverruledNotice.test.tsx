import { act, cleanup, fireEvent, renderHook, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { AlertContext, type ShowAlert } from '@/components/dialogs/alert';
import { AlertProvider } from '@/components/dialogs/AlertProvider';
import { renderInScreen } from '@/components/renderInScreen';
import { HOUR_MS } from '@/domain/dates/dates';
import type { WorkDay } from '@/domain/records/workDay';
import { buildDefaultWorkDay } from '@/domain/workDays/defaultWorkDay';
import { createStore } from '@/store/createStore';
import { seenBy } from '@/store/selectors/seenBy';
import { useOverruledNotice } from './useOverruledNotice';

const tell = vi.hoisted(
  () => new Set<(shift: WorkDay | null, employeeId: string, event: string, before?: WorkDay) => void>(),
);
vi.mock('../offline/clockInCache', () => ({
  getClockInCache: () => ({
    listenToOverruled: (listener: never) => void tell.add(listener),
    findTimer: (_: string, id: string) => Promise.resolve(id === 'zoe' ? { startDate: '2024-03-05T12:10' } : null),
  }),
}));

const alert = vi.fn();
/** Each is read at once. */
const show: ShowAlert = (title, message, buttons) => {
  alert(title, message);
  buttons?.[0]?.onPress?.();
};
beforeEach(() => {
  alert.mockClear();
  tell.clear();
  renderHook(() => useOverruledNotice(), {
    wrapper: ({ children }: { children: ReactNode }) => (
      <Provider store={createStore(seenBy('ann'))}>
        <AlertContext value={{ alert: show }}>{children}</AlertContext>
      </Provider>
    ),
  });
});

test('a foreman hears whose hours are unchanged, also where none are left, and who works on', async () => {
  for (const id of ['ann', 'zoe']) {
    const shift = buildDefaultWorkDay('c', id, '2024-03-05', id);
    tell.forEach((listener) => listener(null, id, 'stop', shift));
    tell.forEach((listener) => listener(shift, id, 'entry'));
  }
  await vi.waitFor(() => expect(alert).toHaveBeenCalledTimes(4));
  const entered = 'The hours of March 5, 2024 had already been entered, and stay as they are.';
  expect(alert.mock.calls).toEqual([
    ['Check Your Hours', 'This shift is no longer running.'],
    ['Check Your Hours', entered],
    ['Check the Hours of Zoe', 'This shift is no longer running. Clocked in since Tuesday, 12:10pm.'],
    ['Check the Hours of Zoe', `${entered} Clocked in since Tuesday, 12:10pm.`],
  ]);
});

test.each<[string, string, string[], string]>([
  [
    'later',
    'earlierEnd',
    ['16:00', '17:00'],
    'The shift of March 5, 2024 was ended at 4:00pm and at 5:00pm. The earlier end counts, so it has 2h.',
  ],
  [
    'as he pressed, beside entered hours',
    'remainder',
    ['16:00'],
    'Other hours of March 5, 2024 had already been entered. After them, this clock has 2h, from 2:00pm to 4:00pm.',
  ],
])('a foreman hears of a clock that has ended %s', async (_, event, ends, message) => {
  const at = (time: string) => `2024-03-05T${time}:00`;
  const press = { employeeId: 'ann', timestamp: 1, deviceInfo: null, clock: 'a' };
  const shift = buildDefaultWorkDay('c', 'ann', '2024-03-05', 'ann', {
    id: 'a',
    duration: 2 * HOUR_MS,
    startTime: at('14:00'),
    endTime: at('16:00'),
    timerStart: at('14:00'),
    editHistory: [
      { ...press, event: 'startingTimer', time: at('07:00') },
      ...ends.map((time) => ({ ...press, event: 'endingTimer' as const, time: at(time) })),
    ],
  });
  tell.forEach((listener) => listener(shift, 'ann', event));
  await vi.waitFor(() => expect(alert.mock.calls).toEqual([['Check Your Hours', message]]));
});

test.each<[string, number[], string]>([
  [
    'another shift has lost by his press',
    [8, 7],
    'What was clocked on this device has shortened another shift of March 5, 2024 (8:10am – 4:10pm), which was over. It had 8h, and now has 7h.',
  ],
  [
    'was deleted before his press arrived',
    [8],
    'The shift of March 5, 2024 (8:10am – 4:10pm), with 8h, was deleted or given to somebody else meanwhile. If its hours are missing now, enter them again.',
  ],
])('a foreman hears what %s', async (_, hours, message) => {
  const [before, after = null] = hours.map((length) =>
    buildDefaultWorkDay('c', 'ann', '2024-03-05', 'ann', {
      duration: length * HOUR_MS,
      timerStart: '2024-03-05T08:10:00',
      timerEnd: '2024-03-05T16:10:00',
    }),
  );
  const event = after ? 'loss' : 'removal';
  tell.forEach((listener) => listener(after, 'ann', event, before));
  await vi.waitFor(() => expect(alert.mock.calls).toEqual([['Check Your Hours', message]]));
});

test.each([
  ['is over', {}, 'March 5, 2024 (8:10am – 4:10pm), 7h 30m'],
  ['runs', { startDate: '2024-03-05T08:10:00', timerEnd: null, duration: 0 }, 'March 5, 2024, 8:10am'],
])('a foreman whose clock for somebody is refused hears which hours are missing: it %s', async (_, fields, hours) => {
  const shift = buildDefaultWorkDay('c', 'zoe', '2024-03-05', 'ann', {
    duration: 7.5 * HOUR_MS,
    timerStart: '2024-03-05T08:10:00',
    timerEnd: '2024-03-05T16:10:00',
    ...fields,
  });
  tell.forEach((listener) => listener(shift, 'zoe', 'refusal'));
  const message = `${hours}: There was a problem submitting this work day. Please try again later.`;
  await vi.waitFor(() => expect(alert.mock.calls).toEqual([['Check the Hours of Zoe', message]]));
});

test.each([
  ['deletion', 'The shift of March 5, 2024 has been corrected to 8h meanwhile, and was not deleted.'],
  ['refusal', 'March 5, 2024, 8h: There was a problem submitting this work day. Please try again later.'],
])('a %s that had no effect is told with what stands', async (reason, message) => {
  const shift = buildDefaultWorkDay('c', 'ann', '2024-03-05', 'ann', { duration: 8 * HOUR_MS });
  tell.forEach((listener) => listener(shift, 'ann', reason));
  await vi.waitFor(() => expect(alert.mock.calls).toEqual([['Check Your Hours', message]]));
});

test.each([
  ['at once', 1, ['You were clocked out on another device at 4:00pm. That left the shift of March 5, 2024 with 8h.']],
  ['only the next morning', 14, []],
])('whose clock somebody else has ended hears of it %s', async (_, hours, messages) => {
  vi.useFakeTimers({ now: Date.parse('2024-03-05T16:00:00') + hours * HOUR_MS, toFake: ['Date'] });
  const shift = buildDefaultWorkDay('c', 'ann', '2024-03-05', 'ann', {
    duration: 8 * HOUR_MS,
    startTime: '2024-03-05T08:00:00',
    endTime: '2024-03-05T16:00:00',
  });
  tell.forEach((listener) => listener(shift, 'ann', 'ending'));
  tell.forEach((listener) => listener(shift, 'ann', 'refusal'));
  vi.useRealTimers();
  await vi.waitFor(() => expect(alert).toHaveBeenCalledTimes(messages.length + 1));
  const ofEndings = alert.mock.calls
    .map(([, message]) => message)
    .filter((message) => message.includes('on another device'));
  expect(ofEndings).toEqual(messages);
});

test('who has clocked out a crew reads the notices one after the other', async () => {
  cleanup();
  tell.clear();
  const Notices = () => (useOverruledNotice(), null);
  renderInScreen(
    <Provider store={createStore(seenBy('ann'))}>
      <AlertProvider>
        <Notices />
      </AlertProvider>
    </Provider>,
  );
  for (const id of ['zoe', 'ann', 'zoe']) {
    tell.forEach((listener) => listener(buildDefaultWorkDay('c', id, '2024-03-05', id), id, 'entry'));
  }
  const wait = () => act(() => new Promise((resolve) => setTimeout(resolve, 300)));
  const read: (string | null)[] = [];
  for (await wait(); screen.queryByRole('alertdialog'); await wait()) {
    read.push(screen.getByRole('heading').textContent);
    if (read.length === 1) fireEvent.keyDown(document.body, { key: 'Escape' });
    else fireEvent.click(screen.getByRole('button', { name: 'OK' }));
  }
  expect(read.sort()).toEqual(['Check Your Hours', 'Check the Hours of Zoe', 'Check the Hours of Zoe']);
});
