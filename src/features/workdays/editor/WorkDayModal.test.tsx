/*
 * Drives the work day editor through what its user sees: a small list opens it for a stored day or
 * a new one, and the tests press, type and read the result. The store is real, while the server
 * calls, the listeners and the clock-in cache are mocked, so a test decides when an answer comes
 * and can look at what was saved. openList sets up company, viewer and employees and hands back
 * spies for alerts, closing and toasts. News from other devices is played by calling
 * cache.tellTimer or cache.tellEntries after the editor has subscribed. The date is faked in each
 * test, because the editor judges hours by the present time.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, fireEvent, screen, waitFor, within } from '@testing-library/react';
import { useState } from 'react';
import { Provider } from 'react-redux';
import { onTestFinished, vi } from 'vitest';
import { type AlertButton, AlertContext } from '@/components/dialogs/alert';
import { ToastContext } from '@/components/feedback/toast';
import { renderInScreen } from '@/components/renderInScreen';
import { HOUR_MS, MINUTE_MS } from '@/domain/dates/dates';
import { localizedMoment } from '@/domain/dates/localizedDates';
import type { Company } from '@/domain/records/company';
import type { ClockEventName, WorkDay } from '@/domain/records/workDay';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import type { ClockInCache } from '../offline/clockInCache';
import type { ClockInEntries } from '../offline/entries';
import { loadWorkDaysEmployee } from '../listeners/workDays';
import { getWorkDays } from '../operations/readWorkDays';
import { DoubleHours } from '../operations/doubleHours';
import { editWorkDayApi, type SavedWorkDay } from '../operations/workDayApi';
import { WorkDayModal } from './WorkDayModal';

/**
 * vi.mock calls are moved above the imports, so the object that their factory returns has to be
 * hoisted as well.
 */
const cache = vi.hoisted(() => ({
  save: vi.fn<ClockInCache['save']>(),
  settle: async () => {},
  announce: (clockIn: object) => clockIn,
  findTimer: vi.fn<ClockInCache['findTimer']>(async () => null),
  // Does nothing until the editor subscribes; then it is replaced by the listener given last. A
  // test that calls it before a form is open reaches nobody.
  tellTimer(_timer: WorkDay | null) {},
  listenToWorkDayTimer(_pin: string, _id: string, listener: (timer: WorkDay | null) => void) {
    cache.tellTimer = listener;
    // The listener hears at once that no clock runs, so a form starts from there until a test
    // tells otherwise.
    listener(null);
    return () => {};
  },
  tellEntries(_entries: ClockInEntries) {},
  listenToEntries(listener: (entries: ClockInEntries) => void) {
    cache.tellEntries = listener;
    return () => {};
  },
}));
// The same object is returned on each call, so the editor and the test look at one cache.
vi.mock('../offline/clockInCache', () => ({ getClockInCache: () => cache }));
vi.mock('../listeners/workDays');
vi.mock('../operations/readWorkDays');
vi.mock('../operations/workDayApi');
vi.mock('@/services/server/saveOnline');

/**
 * One hour on Tuesday, March 5, 2024. The id doubles as the employee's, so other days of the same
 * person must override id after the spread.
 */
const hoursOf = (id: string): WorkDay => ({
  id,
  employeeID: id,
  date: '2024-03-05',
  queryDate: '2024-03-05',
  duration: HOUR_MS,
});
const start = '2024-03-05T08:00:00+00:00';
/**
 * Cat's clock, running since 8:00: it has a startDate and no duration yet. The row "shift" adds a
 * startTime, for the tests in which the company records times.
 */
const running: WorkDay = { ...hoursOf('cat'), duration: 0, startDate: start, timerStart: start };
const half: WorkDay = { ...hoursOf('ben'), id: 'half', overnightEndId: 'other' };
/** Dan was deleted, and is no employee any more. */
const people = [
  hoursOf('ann'),
  hoursOf('ben'),
  running,
  half,
  hoursOf('dan'),
  { ...running, id: 'shift', startTime: running.startDate },
  { ...hoursOf('ben'), id: 'paid', paid: '2024-03-08' },
  { ...hoursOf('ben'), id: 'night', startTime: '2024-03-05T22:00:00+00:00', endTime: '2024-03-06T06:00:00+00:00' },
  { ...hoursOf('ben'), id: 'early', startTime: '2024-03-05T06:00:00+00:00', endTime: '2024-03-05T07:00:00+00:00' },
  {
    ...hoursOf('ben'),
    id: 'rested',
    startTime: '2024-03-05T06:00:00+00:00',
    endTime: running.startDate,
    lunchTime: '60',
  },
];

/**
 * The async act lets promises that the click has started settle before the test goes on. As
 * getByRole throws when there is no such button, or more than one, a press is also a check.
 */
const press = (name: string) => act(async () => fireEvent.click(screen.getByRole('button', { name })));
const type = (hours: string) => fireEvent.change(screen.getByLabelText('hours'), { target: { value: hours } });

/**
 * Enters a time by keyboard. The field is named by its label, which includes the time it shows, so
 * a second pick must name the new one, such as "End time, 9:00pm". The switch to the keyboard is
 * pressed only where the picker offers it. Each box is focused, changed and blurred in turn, as a
 * user would leave it, before the choice is confirmed.
 */
async function pick(field: string, ...clock: [hours: string, minutes: string]) {
  await press(field);
  const keyboard = screen.queryByRole('button', { name: 'Keyboard' });
  if (keyboard) await act(async () => fireEvent.click(keyboard));
  for (const [index, name] of ['Hours', 'Minutes'].entries()) {
    const box = screen.getByRole('textbox', { name });
    fireEvent.focus(box);
    fireEvent.change(box, { target: { value: clock[index] } });
    fireEvent.blur(box);
  }
  await press('Confirm');
}

const friday = '2024-03-01';

// Today at 20 hours UTC. Only Date is faked: timeouts stay real, as the break window and waitFor
// depend on them.
beforeEach(() => {
  // Hours that nobody can have worked yet are asked about.
  vi.useFakeTimers({ now: new Date().setUTCHours(20), toFake: ['Date'] });
  // The reset also drops answers that an earlier test queued but did not use up. Unless told
  // otherwise, the server then knows of Cat's running shift alone.
  vi.mocked(getWorkDays).mockReset().mockResolvedValue([running]);
});
afterEach(() => void vi.useRealTimers());

/** The hours of two people, with one editor for both and for new hours. */
function List({ onClose }: { onClose: () => void }) {
  // One WorkDayModal stays mounted for all rows and only its props change. That is what lets an
  // answer for one person arrive while another's form is open.
  const [editor, setEditor] = useState<{ visible: boolean; workDay?: WorkDay; currentDate?: string; userId?: string }>({
    visible: false,
  });
  // Forgets the day along with hiding the form, and counts the closing through the spy.
  const close = () => {
    setEditor({ visible: false });
    onClose();
  };
  return (
    <>
      {people.map((person) => (
        <button key={person.id} onClick={() => setEditor({ visible: true, workDay: person })}>
          {person.id}
        </button>
      ))}
      <button onClick={() => setEditor({ visible: true })}>new</button>
      <button onClick={() => setEditor({ visible: true, currentDate: friday })}>new on Friday</button>
      <button onClick={() => setEditor({ visible: true, userId: 'cat' })}>new for Cat</button>
      <WorkDayModal {...editor} onRequestClose={close} />
    </>
  );
}

/**
 * Ann is the owner and the default viewer, so passing 'ben' gives the view of an employee.
 * Settings are spread last and override the company's defaults. The alert spy only records: a test
 * answers a question by calling onPress of a recorded button.
 */
function openList(viewer = 'ann', settings: Partial<Company> = {}) {
  const [store, alert, close, toast] = [createStore(), vi.fn(), vi.fn(), { show: vi.fn() }];
  store.dispatch({
    type: ActionTypes.CHANGE_COMPANY,
    company: { pin: 'pin', owner: 'ann', name: 'Acme', ...settings },
  });
  store.dispatch({
    type: ActionTypes.FIREBASE_AUTH_ACTIVE,
    activeUser: { id: viewer, email: null, emailVerified: true },
  });
  // Dan is left out here, which makes his row the day of somebody unknown to the store.
  for (const id of ['ben', 'cat'])
    store.dispatch({ type: ActionTypes.UPDATE_EMPLOYEE, id, employee: { id, name: id } });
  renderInScreen(
    <Provider store={store}>
      <AlertContext value={{ alert }}>
        <ToastContext value={toast}>
          <List onClose={close} />
        </ToastContext>
      </AlertContext>
    </Provider>,
  );
  return { alert, close, toast, store };
}

test("a late answer to one person's hours leaves the editor open in which another's are being typed", async () => {
  // Replaced in the next statement by the promise's own resolve, so the test can answer the save
  // after Ben's form has been opened.
  let answer = (_saved: SavedWorkDay) => {};
  vi.mocked(editWorkDayApi).mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  const { alert, close } = openList();
  await press('ann');
  type('5');
  await press('Submit');
  // What was submitted cannot be called back, so nobody is asked whether to save it.
  await press('Close');
  await press('ben');
  type('7');
  await act(async () => answer({ saved: [hoursOf('ann')], replaced: [] }));
  // The one closing is Ann's own press of "Close". A second would mean that her late answer had
  // shut Ben's form.
  expect([close, alert].map(({ mock }) => mock.calls.length)).toEqual([1, 0]);
  expect(screen.getByLabelText('hours')).toHaveProperty('value', '7');
});

// The last two entries of a row are the title and message of the alert. A deleted day gets its own
// text, because trying again would not explain what happened to it.
test.each([
  ['timeout', 'Network Error', 'Please try again or contact us for help.'],
  ['workday-not-found', 'Already Deleted', 'Someone deleted this in the meantime. Nothing was saved.'],
])('hours that could not be saved stay open (%s), and the next try closes them', async (error, ...texts) => {
  const { alert, close } = openList();
  vi.mocked(editWorkDayApi)
    .mockRejectedValueOnce(new Error(error))
    .mockResolvedValueOnce({ saved: [hoursOf('ann')], replaced: [] });
  await press('ann');
  type('5');
  await press('Submit');
  // The whole list of calls is compared, so a second alert for the same failure would fail the
  // test too.
  expect(alert.mock.calls).toEqual([[...texts, expect.anything(), expect.anything()]]);
  expect(close).not.toHaveBeenCalled();
  await press('Submit');
  expect(close).toHaveBeenCalledTimes(1);
});

// The save succeeds and the form closes; needsPayCheck merely adds an alert. It has a title and a
// text but no buttons of its own, unlike the alerts for failures.
test('who corrects hours that were paid meanwhile is told to check what is owed', async () => {
  const { alert, close } = openList();
  vi.mocked(editWorkDayApi).mockResolvedValueOnce({ saved: [hoursOf('ben')], replaced: [], needsPayCheck: true });
  await press('ben');
  type('5');
  await press('Submit');
  const text =
    'The corrected hours of March 5, 2024 are saved. This shift, or a part of it, was marked as paid before: check what is owed.';
  expect(alert.mock.calls).toEqual([['Check the Hours of ben', text]]);
  expect(close).toHaveBeenCalledTimes(1);
});

// The viewer is Ann, so new hours are hers and the title says "Your", while Ben's row is named.
test.each([
  ['new', 'Check Your Hours'],
  ['ben', 'Check the Hours of ben'],
])('hours that stand already are told once, and the next press adds to them (%s)', async (row, title) => {
  const { alert, close } = openList();
  const hers = hoursOf('ann');
  await press(row);
  type('5');
  // Reads the fifth argument of the latest save: the ids of the standing hours that the user has
  // been told of. It goes from [] on the first press to ['ann'] on the second, which is how the
  // save learns that the doubling is meant.
  const told = () => vi.mocked(editWorkDayApi).mock.lastCall?.[4];
  vi.mocked(editWorkDayApi)
    .mockRejectedValueOnce(new DoubleHours([hers]))
    .mockResolvedValueOnce({ saved: [hoursOf('ann')], replaced: [] });
  await press('Submit');
  expect(told()).toEqual([]);
  const text = expect.stringMatching(/already hours for March 5, 2024, .* Submit again only if/);
  expect(alert.mock.calls).toEqual([[title, text, expect.anything(), expect.anything()]]);
  expect(screen.getByLabelText('hours')).toHaveProperty('value', '5');
  expect(close).not.toHaveBeenCalled();
  await press('Submit');
  expect(told()).toEqual(['ann']);
  expect(close).toHaveBeenCalledTimes(1);
});

test('the two halves of a night are told with the day of each, in their order', async () => {
  const { alert } = openList();
  const midnight = '2024-03-05T00:00:00+00:00';
  // Both halves carry the date March 5; the first differs by its queryDate and start on March 4.
  // They are handed over in reverse below, so the expected text also shows that they get sorted.
  const first = { ...hoursOf('ann'), queryDate: '2024-03-04', startTime: '2024-03-04T20:00+00:00', endTime: midnight };
  const second = { ...hoursOf('ann'), startTime: midnight, endTime: '2024-03-05T04:00:00+00:00' };
  vi.mocked(editWorkDayApi).mockRejectedValueOnce(new DoubleHours([second, first]));
  await press('new');
  type('5');
  await press('Submit');
  expect(alert.mock.lastCall?.[1]).toMatch(/ March 4, 2024, 8:00pm – 12:00am, March 5, 2024, 12:00am – 4:00am, so/);
});

test('hours beside a clock that still runs are not added before that is over', async () => {
  const { alert } = openList();
  await press('new');
  type('1');
  const startDate = '2024-03-04T17:00:00+00:00';
  // A start without an end marks these hours as still running. That is why the message asks for a
  // clock-out and not for a second submit.
  const running = { ...hoursOf('ann'), startDate, startTime: startDate };
  vi.mocked(editWorkDayApi).mockRejectedValue(new DoubleHours([running]));
  await press('Submit');
  await press('Submit');
  const text = 'Clocked in since Monday, 5:00pm. Clock out of that shift first.';
  expect(alert.mock.calls.map(([, message]) => message)).toEqual([text, text]);
  // The list of told ids is still empty after two presses, so pressing again cannot push the hours
  // through.
  expect(vi.mocked(editWorkDayApi).mock.lastCall?.[4]).toEqual([]);
});

test('the day of somebody who was deleted can be corrected, and a box that was only touched keeps its hours', async () => {
  vi.mocked(editWorkDayApi).mockResolvedValueOnce({ saved: [hoursOf('dan')], replaced: [] });
  openList();
  await press('dan');
  fireEvent.change(screen.getByLabelText('minutes'), { target: { value: '30' } });
  fireEvent.focus(screen.getByLabelText('hours'));
  expect(screen.getByLabelText('hours')).toHaveProperty('value', '');
  await press('Submit');
  // Dan's stored day has one hour. Touching the hours box empties its look but not its number, so
  // 1 hour and the typed 30 minutes give 1.5 hours.
  expect(vi.mocked(editWorkDayApi).mock.lastCall).toContainEqual(expect.objectContaining({ duration: 1.5 * HOUR_MS }));
});

test('a split shift is saved with the half from which it was opened, which leads to what is stored of it', async () => {
  vi.mocked(editWorkDayApi).mockResolvedValueOnce({ saved: [half], replaced: [] });
  openList();
  await press('half');
  type('5');
  await press('Submit');
  // The stored half is passed on unchanged, with its own id and its overnightEndId, next to the
  // changed day.
  expect(vi.mocked(editWorkDayApi).mock.lastCall).toContainEqual(half);
});

test.each([
  ['is raised to the earliest one', '22:00', '06:00'],
  ['stands where it follows another shift of that night', '00:30', '01:00'],
])('an entered start %s', async (_, end, expected) => {
  await AsyncStorage.clear();
  // The other shift began at 20:00 on March 4. An end of 22:00 falls on that same day, whereas
  // 00:30 sorts below '12' and so falls on March 5.
  const endTime = `2024-03-0${end > '12' ? 4 : 5}T${end}:00+00:00`;
  const night = {
    ...hoursOf('ben'),
    id: 'night',
    queryDate: '2024-03-04',
    startTime: '2024-03-04T20:00:00+00:00',
    endTime,
  };
  // The list holds no other day.
  vi.mocked(loadWorkDaysEmployee).mockImplementation((_, { start }) => (dispatch) => {
    // Answers only when the editor asks for the day before, and puts the night shift into the
    // store. An editor that did not look beyond its own day would raise both starts.
    if (start === night.queryDate) dispatch({ type: ActionTypes.UPDATE_WORKDAY, workDay: night, oldWorkDay: night });
    return () => {};
  });
  vi.mocked(editWorkDayApi).mockResolvedValueOnce({ saved: [night], replaced: [] });
  openList('ann', { timeFormatOption: 'DETAIL', minimumStartTime: { hours: 6, minutes: 0 } });
  await press('early');
  // Entered is 1:00, with 6:00 as the earliest start. After a shift that ended at 22:00 it becomes
  // 6:00; after one that ended at 00:30 the same night it stays 1:00.
  await pick('Start time, 6:00am', '1', '0');
  await press('Submit');
  expect(vi.mocked(editWorkDayApi).mock.lastCall?.[1].startTime).toBe(`2024-03-05T${expected}:00+00:00`);
});

test('a start late in the evening that is rounded up to midnight is not raised to the earliest one', async () => {
  vi.mocked(loadWorkDaysEmployee).mockReturnValue(() => () => {});
  vi.mocked(editWorkDayApi).mockResolvedValueOnce({ saved: [half], replaced: [] });
  const minimumStartTime = { hours: 6, minutes: 0 };
  openList('ann', { timeFormatOption: 'DETAIL', quarterHourRounding: true, minimumStartTime });
  await press('night');
  // 23:55 is rounded to 0:00 on March 6. Measured against the earliest start of 6:00, that
  // midnight would look too early and be moved onto the end of the shift, leaving no hours. It
  // stands, and 0:00 to 6:00 gives 6 hours.
  await pick('Start time, 10:00pm', '23', '55');
  await press('Submit');
  expect(vi.mocked(editWorkDayApi).mock.lastCall?.[1]).toMatchObject({
    startTime: '2024-03-06T00:00:00+00:00',
    endTime: '2024-03-06T06:00:00+00:00',
    duration: 6 * HOUR_MS,
  });
});

test('break minutes from before the company recorded the times of breaks stay, and can be corrected', async () => {
  openList('ann', { timeFormatOption: 'DETAIL', showBreakTimes: true });
  await press('rested');
  // This day has 60 break minutes but no times of breaks. The minutes box is kept for it, so the
  // number is neither hidden nor lost.
  expect(screen.getByLabelText('Minutes on break')).toHaveProperty('value', '60');
  await press('Close');
  await press('early');
  // A day without such minutes offers breaks with times instead. The query throws if the button is
  // missing, so it needs no expect.
  screen.getByRole('button', { name: 'Add break' });
});

test('minutes that are deleted in a box that looks empty are gone', async () => {
  vi.mocked(editWorkDayApi).mockResolvedValueOnce({ saved: [hoursOf('dan')], replaced: [] });
  openList();
  await press('dan');
  const minutes = screen.getByLabelText('minutes');
  fireEvent.change(minutes, { target: { value: '45' } });
  fireEvent.blur(minutes);
  fireEvent.focus(minutes);
  // Focus has emptied the look of the box, so there is no text left to change and the key itself
  // is the only sign. Without handling it, the saved day would have 8 hours and 45 minutes.
  fireEvent.keyDown(minutes, { key: 'Backspace' });
  type('8');
  await press('Submit');
  expect(vi.mocked(editWorkDayApi).mock.lastCall?.[1].duration).toBe(8 * HOUR_MS);
});

test('where a clock still runs, new hours of today say so and lead to it', async () => {
  openList();
  await press('new');
  // The clock is told of after the form has opened, so the notice has to appear in a form that is
  // already in use.
  await act(async () => cache.tellTimer(running));
  screen.getByText(/^Clocked in since Tuesday, \d/);
  await press('Edit Work Day');
  screen.getByRole('button', { name: 'Clock Out' });
});

test('entered hours wait under the form of the clock that is in their way', async () => {
  openList();
  await press('new');
  await act(async () => cache.tellTimer(running));
  type('7');
  await press('Edit Work Day');
  screen.getByRole('button', { name: 'Clock Out' });
  // Two forms lie on top of each other and both have a "Close" button; the last one belongs to the
  // upper form.
  await act(async () => fireEvent.click(screen.getAllByRole('button', { name: 'Close' }).at(-1)!));
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Clock Out' })).toBeNull());
  // The lower form kept its state while it was covered, so the typed 7 is still there.
  expect(screen.getByLabelText('hours')).toHaveProperty('value', '7');
});

test.each([
  [1, false],
  [60, true],
])(
  "a colleague's new form tells of her clock, which is in the way only when it was forgotten: after %i hours",
  async (hours, isInTheWay) => {
    openList();
    await press('new for Cat');
    // The start is counted back from the faked present, so the age of the clock is exactly the 1
    // or 60 hours of the row.
    await act(async () =>
      cache.tellTimer({ ...running, startDate: new Date(Date.now() - hours * HOUR_MS).toISOString() }),
    );
    // The word "first" comes from the sentence that asks to clock out before anything else. The
    // milder notice gives the time since when the clock runs and lacks it.
    expect(screen.getByText(/^Clocked in since/).textContent?.includes('first')).toBe(isInTheWay);
  },
);

test('hours are entered beside a running clock, which is told of only where they run into it', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2024-03-05T22:00:00Z') });
  onTestFinished(() => void vi.useRealTimers());
  openList('ann', { timeFormatOption: 'DETAIL' });
  await press('new');
  // Cat's clock started at 20:30, and the present is 22:00. The form is still empty at this point,
  // and the notice is expected from the start.
  await act(async () => cache.tellTimer({ ...running, startDate: '2024-03-05T20:30:00+00:00' }));
  const isTold = () => screen.queryByText(/^Clocked in since Tuesday/) !== null;
  const told = [isTold()];
  for (const [field, hour] of [
    ['Start time', '5'],
    ['End time', '9'],
    ['End time, 9:00pm', '8'],
    ['End time, 8:00pm', '11'],
    ['Start time, 5:00am', '22'],
  ] as const) {
    // From 5:00am, an end at 9:00pm runs past 20:30 and brings the notice; moved to 8:00pm, it
    // stays before the clock and the notice goes.
    await pick(field, hour, '00');
    // The picker has to be gone before the next field is pressed, or its boxes would be found
    // twice.
    await waitFor(() => expect(screen.queryByRole('textbox', { name: 'Hours' })).toBeNull());
    told.push(isTold());
  }
  expect(told).toEqual([true, false, true, false, true, false]);
});

test('times that were entered do not show while a clock is to be started instead, which would not count them', async () => {
  openList('ann', { timeFormatOption: 'DETAIL' });
  await press('new');
  await pick('Start time', '7', '00');
  // Looked up anew each time and by the beginning of its name, because the label changes with the
  // time shown.
  const start = () => screen.getByRole('button', { name: /^Start time/ }).textContent;
  const shown = [start()];
  // The first click hides 7:00, the second brings it back. The entered time is thus kept in the
  // state and merely not shown in between.
  for (const name of ['Clock In', 'Clocking In']) {
    fireEvent.click(screen.getByText(name));
    shown.push(start());
  }
  expect(shown.map((text) => text?.includes('7:00'))).toEqual([true, false, true]);
});

test('a new form tells the day of the clock that it would start, then that of the hours that are entered', async () => {
  openList();
  const day = () => screen.getByRole('button', { name: /^Date/ }).getAttribute('aria-label');
  // Opened from a Friday in the list, the form still shows today, as a clock can only start now.
  // Typing hours turns it into an entry for that Friday.
  await press('new on Friday');
  const shown = [day()];
  type('8');
  shown.push(day());
  const today = `Date, ${localizedMoment().format('dddd, ll')}`;
  expect(shown).toEqual([today, 'Date, Friday, Mar 1, 2024']);
  await press('Close');
  await press('new on Friday');
  // The form was closed and opened again, so the 8 is gone and it is back to offering a clock-in.
  // Choosing a day by hand is enough to bring "Submit", without any hours.
  expect(screen.queryByRole('button', { name: 'Submit' })).toBeNull();
  await press(today);
  await press('Friday, March 1, 2024');
  screen.getByRole('button', { name: 'Submit' });
});

test.each([false, true])(
  'hours for a past day are asked about, unless it was chosen in the form: %s',
  async (isChosen) => {
    const { alert } = openList();
    await press('new on Friday');
    type('8');
    // Chooses the same Friday that the form already shows. The date does not change, but the
    // choice now counts as the user's own, and the question is left out.
    if (isChosen) for (const name of ['Date, Friday, Mar 1, 2024', 'Friday, March 1, 2024']) await press(name);
    await press('Submit');
    const question = alert.mock.calls.find(([title]) => title === 'Which day are these hours for?');
    expect(question === undefined).toBe(isChosen);
    // The first button moves the hours to today, which the date field then shows. Where no
    // question was asked, the optional chaining makes this step do nothing.
    await act(async () => question?.[2][0].onPress());
    screen.getByRole('button', { name: `Date, ${localizedMoment(isChosen ? friday : undefined).format('dddd, ll')}` });
  },
);

test.each([
  ['PERMISSION_DENIED', 'Network Error', /could not be started/],
  ['TOO_BIG', 'The Server Is Full', /this device keeps it/],
])(
  'a clock-in closes its editor once the device has it, and %s is told over the next one',
  async (code, title, text) => {
    // onKept is called at once, as when the device has stored the event, while the promise stays
    // open until the test refuses it. This parts "kept here" from "accepted by the server".
    let refuse = () => {};
    cache.save.mockImplementationOnce((_event, onKept) => {
      onKept?.();
      return new Promise((_resolve, reject) => (refuse = () => reject(Object.assign(new Error(code), { code }))));
    });
    const { alert, close } = openList();
    await press('new');
    await press('Clock In');
    expect(close).toHaveBeenCalledTimes(1);
    await press('ben');
    await act(async () => refuse());
    expect(alert).toHaveBeenCalledWith(title, expect.stringMatching(text), expect.anything(), expect.anything());
    // Ben's form is open when the refusal arrives, so a second closing would have hit the wrong
    // editor.
    expect(close).toHaveBeenCalledTimes(1);
  },
);

test.each<[string, WorkDay | null, number]>([
  ['counts from then once it is known that no clock runs, also when its sheet was closed', null, 1],
  ['is dropped where one runs, and that is told', running, 0],
])('an early press of "Clock In" %s', async (_, timer, times) => {
  let answer = (_timer: WorkDay | null) => {};
  // The question whether a clock runs stays open until the test answers, which leaves the press
  // without a result for a while.
  cache.findTimer.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  cache.save.mockReset().mockResolvedValue([]);
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2024-03-05T08:07:00Z') });
  onTestFinished(() => void vi.useRealTimers());
  const { alert } = openList();
  await press('new');
  const isBusy = () => screen.getByRole('button', { name: 'Clock In' }).getAttribute('aria-busy');
  expect(isBusy()).toBe('false');
  await press('Clock In');
  // The second press comes while the first is still waiting. The button is busy and nothing is
  // saved, and the count at the end shows that both make one clock-in.
  await press('Clock In');
  expect([isBusy(), cache.save.mock.calls.length]).toEqual(['true', 0]);
  await press('Close');
  // Her phone slept before it had the answer.
  vi.setSystemTime('2024-03-05T17:00:00Z');
  await act(async () => answer(timer));
  expect(cache.save).toHaveBeenCalledTimes(times);
  // Where a clock was running, nothing was saved and this loop has nothing to check; the count
  // above covers that case.
  for (const [{ workDay }] of cache.save.mock.calls) expect(workDay.startDate).toContain('T08:07');
  const told = ['Check Your Hours', 'Clocked in since Tuesday, 8:00am. Clock out of that shift first.'];
  expect(alert.mock.calls.map((texts) => texts.slice(0, 2))).toEqual(timer ? [told] : []);
});

/** She has pressed "Clock Out" at 16:00, and is asked for her break. */
async function askBreak(viewer = 'ann', settings: Partial<Company> = {}) {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2024-03-05T16:00:00Z') });
  onTestFinished(() => void vi.useRealTimers());
  await AsyncStorage.clear();
  cache.save.mockReset().mockImplementation(async (_event, onKept) => void onKept?.());
  const list = openList(viewer, { timeFormatOption: 'DETAIL', breakRequired: true, ...settings });
  await press('shift');
  await press('Clock Out');
  // Twenty minutes pass between the press and the answer about the break. A clock-out at 16:20
  // would show that the wrong moment had been taken.
  vi.setSystemTime('2024-03-05T16:20:00Z');
  // Queries are limited to the break window, since the form behind it can have buttons of the same
  // name.
  return { ...list, dialog: within(screen.getByRole('dialog', { name: 'Break' })) };
}

const isAsked = () => screen.queryByRole('dialog', { name: 'Break' }) !== null;

test.each(['0', '30'])('a required break is asked for before the clock stops, as of the press: %s', async (minutes) => {
  const { alert, close, dialog } = await askBreak();
  expect(cache.save).not.toHaveBeenCalled();
  fireEvent.change(dialog.getByRole('textbox'), { target: { value: minutes } });
  await act(async () => fireEvent.click(dialog.getByRole('button', { name: 'Submit' })));
  await waitFor(() => expect(close).toHaveBeenCalledTimes(1));
  // 8:00 to 16:00 makes 8 hours. With 30 minutes of break, 7.5 remain; '0' is an answer too and
  // leaves all 8.
  const duration = 8 * HOUR_MS - Number(minutes) * MINUTE_MS;
  const ended = { endTime: '2024-03-05T16:00:00+00:00', lunchTime: minutes, duration };
  expect(cache.save.mock.calls.map(([{ workDay }]) => workDay)).toMatchObject([ended]);
  expect(alert).not.toHaveBeenCalled();
  // What was stored on the device while the question stood has been cleared away once the
  // clock-out was saved.
  expect(await AsyncStorage.getAllKeys()).toEqual([]);
});

test.each(['ann', 'ben'])('whoever closes the question about the break is not clocked out: %s', async (viewer) => {
  const { close, dialog } = await askBreak(viewer, { restrictTimesheetEditing: true });
  // Something is kept on the device while the question is open. The same check at the end finds it
  // gone, so a closed question does not come back.
  expect(await AsyncStorage.getAllKeys()).toHaveLength(1);
  await act(async () => fireEvent.click(dialog.getByRole('button', { name: 'Close' })));
  await waitFor(() => expect(isAsked()).toBe(false));
  // The running time and the "Clock Out" button are still there, so the shift goes on as if
  // nothing had been pressed.
  screen.getByRole('timer');
  screen.getByRole('button', { name: 'Clock Out' });
  expect([cache.save, close].map(({ mock }) => mock.calls.length)).toEqual([0, 0]);
  expect(await AsyncStorage.getAllKeys()).toEqual([]);
});

const shift: WorkDay = { ...running, id: 'shift', startTime: start };
/**
 * An entry at 16:10, later than the press at 16:00. The employee given here is whoever acted,
 * which need not be the owner of the shift.
 */
const pressedSince = (event: ClockEventName, employeeId: string) => ({
  editHistory: [{ event, employeeId, timestamp: Date.parse('2024-03-05T16:10:00Z'), deviceInfo: null }],
});

test.each<[string, Partial<WorkDay>, WorkDay['lunchTime'] | undefined]>([
  ['clocks out with the break that the office has entered', { lunchTime: '45' }, '45'],
  ['is dropped when she has gone on to a break', pressedSince('startingLunch', 'cat'), undefined],
])('a "Clock Out" whose break is asked for %s', async (_, changes, lunchTime) => {
  await askBreak();
  // News of the same shift arrives while the question is open. A break of 45 minutes answers it,
  // so the clock-out goes ahead as of 16:00; a break begun after the press overrules the
  // clock-out, and nothing is saved.
  await act(async () => cache.tellTimer({ ...shift, ...changes }));
  await waitFor(() => expect(isAsked()).toBe(false));
  await waitFor(async () => expect(await AsyncStorage.getAllKeys()).toEqual([]));
  const ended = { endTime: '2024-03-05T16:00:00+00:00', lunchTime };
  expect(cache.save.mock.calls.map(([{ workDay }]) => workDay)).toMatchObject(lunchTime ? [ended] : []);
});

/**
 * Ended at 15:30, before the press at 16:00: 8:00 to 15:30 makes 7.5 hours, which is what the
 * alert has to tell instead of 8.
 */
const ended = { ...shift, startDate: null, endTime: '2024-03-05T15:30:00+00:00', duration: 7.5 * HOUR_MS };

test.each<[string, WorkDay[], RegExp | undefined]>([
  ['the office', [{ ...ended, ...pressedSince('endingTimer', 'ann') }], /has 7h 30m, from 8:00am to 3:30pm/],
  ['nobody knows whom', [], /with 8h, was deleted/],
  ['herself elsewhere', [{ ...ended, ...pressedSince('endingTimer', 'cat') }], undefined],
])('whoever is asked for the break of a shift that was ended by %s hears what counts', async (_, left, told) => {
  const { alert } = await askBreak('ben');
  // Set before the clock is reported gone, because the editor then reads the days to find out what
  // has become of the shift.
  vi.mocked(getWorkDays).mockResolvedValue(left);
  await act(async () => cache.tellTimer(null));
  await waitFor(() => expect(isAsked()).toBe(false));
  // Three outcomes: an end by the office is told with its hours, a vanished shift is told with the
  // 8 hours of the press, and an end by Cat herself needs no alert. In none of them is the waiting
  // clock-out saved.
  expect(alert.mock.calls.map(([, message]) => message)).toEqual(told ? [expect.stringMatching(told)] : []);
  expect(cache.save).not.toHaveBeenCalled();
});

// The owner may delete a paid day, while Ben can delete his own day only as long as it is unpaid.
test.each([
  ['ann', 'paid', true],
  ['ben', 'paid', false],
  ['ben', 'ben', true],
])('%s can delete the day "%s": %s', async (viewer, day, isOffered) => {
  openList(viewer);
  await press(day);
  expect(screen.queryByRole('button', { name: 'Delete' }) !== null).toBe(isOffered);
});

test('an editor whose shift ends elsewhere goes on with the finished day, or says why it closes', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2024-03-05T17:00:00Z') });
  onTestFinished(() => void vi.useRealTimers());
  // The device keeps the event at once, but the server's answer is left open for good. The form
  // must therefore close without waiting for it.
  cache.save.mockImplementation((_event, onKept) => {
    onKept?.();
    return new Promise(() => {});
  });
  vi.mocked(getWorkDays).mockResolvedValue([running]);
  const { close, toast } = openList();
  // Reports the clock as running and then as gone, so the editor sees it end. The days passed in
  // are what the next read finds.
  const end = async (left: WorkDay[]) => {
    vi.mocked(getWorkDays).mockResolvedValueOnce(left);
    await act(async () => cache.tellTimer(running));
    await act(async () => cache.tellTimer(null));
  };
  await press('cat');
  await end([{ ...hoursOf('cat'), duration: 9 * HOUR_MS }]);
  // The finished day was found, so the form stays open and shows its 9 hours in place of the
  // clock.
  expect(screen.getByLabelText('hours')).toHaveProperty('value', '9');
  await press('Close');
  expect([close, toast.show].map(({ mock }) => mock.calls.length)).toEqual([1, 0]);

  await press('cat');
  await press('Clock Out');
  await end([]);
  // The user ended this shift in the same form, so its disappearance is no surprise and the form
  // closes without a toast.
  expect([close, toast.show].map(({ mock }) => mock.calls.length)).toEqual([2, 0]);
  await press('cat');
  // Here nobody pressed "Clock Out" and no day is left, so the toast gives the reason for the
  // closing.
  await end([]);
  expect(close).toHaveBeenCalledTimes(3);
  expect(toast.show.mock.calls).toEqual([['This shift is no longer running.']]);
});

test.each(['Yes', 'No'])('a clock-out after a long time is stored, then asked about: %s', async (answer) => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2024-03-06T07:00:00Z') });
  onTestFinished(() => void vi.useRealTimers());
  vi.mocked(getWorkDays).mockReset().mockResolvedValue([running]);
  // Held back so that the test decides when the device has stored the clock-out. Until then, no
  // question about the long time may be asked.
  let keep: (() => void) | undefined;
  cache.save.mockReset().mockImplementationOnce((_event, onKept) => {
    keep = onKept;
    return new Promise(() => {});
  });
  const { alert, close } = openList();
  await press('cat');
  await press('Clock Out');
  expect(cache.save).toHaveBeenCalledTimes(1);
  expect(alert).not.toHaveBeenCalled();
  // The server seems to have none of it yet.
  vi.mocked(getWorkDays).mockResolvedValue([]);
  // The clock is reported gone before the clock-out is known to be kept, and the days read are
  // empty. Taking that for a deleted shift would close the form and lose the question.
  await act(async () => cache.tellTimer(null));
  await act(async () => keep?.());
  expect(alert.mock.lastCall?.[1]).toBe('Clocked out: 23h since Tuesday, 8:00am. Is that right?');
  await act(async () => alert.mock.lastCall?.[2].find(({ text }: AlertButton) => text === answer).onPress());
  // "Yes" saves once more, with a history entry in which Ann confirms the 23 hours from 8:00 to
  // 7:00 the next day. "No" leaves the form open on 23 hours to be corrected, and closing it
  // unchanged saves nothing further.
  if (answer === 'Yes') {
    const confirmed = cache.save.mock.lastCall?.[0].workDay.editHistory?.at(-1);
    expect(confirmed).toMatchObject({ employeeId: 'ann', confirmed: 23 * HOUR_MS });
  } else {
    expect(close).not.toHaveBeenCalled();
    expect(screen.getByLabelText('hours')).toHaveProperty('value', '23');
    await press('Close');
    expect(cache.save).toHaveBeenCalledTimes(1);
  }
  // Both answers end with a single closing and a single question, so the confirmation does not set
  // off another.
  expect(close).toHaveBeenCalledTimes(1);
  expect(alert).toHaveBeenCalledTimes(1);
});

test('what is answered after a clock-out goes to the shift that this has become part of meanwhile', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2024-03-06T07:00:00Z') });
  onTestFinished(() => void vi.useRealTimers());
  cache.save.mockReset().mockImplementation(async (_event, onKept) => void onKept?.());
  const { alert } = openList();
  await press('cat');
  await press('Clock Out');
  // The office had clocked her in before, which her phone has heard only now.
  const joined = { ...hoursOf('cat'), id: 'office', duration: 24 * HOUR_MS, formerId: 'cat' };
  await act(async () => cache.tellEntries({ office: joined }));
  expect(screen.getByLabelText('hours')).toHaveProperty('value', '24');
  await act(async () => alert.mock.lastCall?.[2].find(({ text }: AlertButton) => text === 'Yes').onPress());
  // The confirmation has to go to the new id: saved under 'cat', it would belong to a day that has
  // been merged into another.
  expect(cache.save.mock.lastCall?.[0].workDay.id).toBe('office');
});
