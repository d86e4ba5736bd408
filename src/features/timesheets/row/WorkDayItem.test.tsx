import { fireEvent, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { renderInScreen } from '@/components/renderInScreen';
import { HOUR_MS } from '@/domain/dates/dates';
import type { WorkDay } from '@/domain/records/workDay';
import { createStore } from '@/store/createStore';
import { employees, seenBy } from '@/store/selectors/seenBy';
import { WorkDayItem } from './WorkDayItem';

const state = seenBy('olga', { timeFormatOption: 'DETAIL' });
const at = (clock: string) => `2024-03-05T${clock}:00-05:00`;
const day = { id: 'day', employeeID: 'zoe', date: '', queryDate: '2024-03-05', duration: 0 };
const running = { startTime: at('08:00'), startDate: at('08:00'), endTime: at('17:00'), lunchTime: '15' };
const finished = { startTime: at('22:00') };
const clocked = { duration: 8 * HOUR_MS, timerEnd: '2024-03-06T07:00:00-05:00' };

beforeAll(() => void vi.useFakeTimers({ now: new Date(at('12:00')), toFake: ['Date'] }));
afterAll(() => void vi.useRealTimers());

function show(fields: Partial<WorkDay>) {
  const workDay = { ...day, ...fields };
  const handlers = { openOptionsModal: vi.fn(), openNotesModal: vi.fn(), onWorkDayTasksPress: vi.fn() };
  const viewer = { company: state.company.data, activeUser: { id: 'ann' }, isAdmin: true, hasJobAccess: true };
  const { container } = renderInScreen(
    <Provider store={createStore(state)}>
      <WorkDayItem {...handlers} {...viewer} workDay={workDay} employee={employees[workDay.employeeID]} />
    </Provider>,
  );
  return { ...handlers, text: container.textContent.replace(/\s/g, ' ') };
}

test.each<[string, Partial<WorkDay>, RegExp]>([
  ['running: no end yet', running, /Zoe3h 45m8:00 am15m$/],
  ['on a break: the hours stand', { ...running, lunchStartDate: at('11:40') }, /Zoe3h 25m8:00 am35m$/],
  ['of nobody known', { employeeID: 'gone', duration: HOUR_MS, notes: '' }, /^User1h 0m$/],
  ["one's own", { employeeID: 'ann' }, /NotesTasks$/],
  ['a whole night', { ...finished, endTime: '2024-03-06T06:00:00-05:00' }, /Overnight shift - Ends Mar 6th$/],
  ['a night without clock times', { ...clocked, timerStart: at('22:00') }, /Ends Mar 6th$/],
  ['a forgotten clock, corrected', { ...clocked, timerStart: at('08:00') }, /8h 0m$/],
  ['an evening', { ...finished, endTime: '2024-03-06T00:00:00-05:00' }, /12:00 am$/],
  [
    "one's own second half",
    { employeeID: 'ann', overnightStartId: 'a', overnightStartDate: '2024-03-04' },
    /Starts Mar 4th$/,
  ],
  [
    'only the last break runs',
    { lunchStartDate: at('11:40'), breaks: [{ startTime: at('09:00') }, { startTime: at('11:40') }] },
    /#10m9:00 am--#220m11:40 am--$/,
  ],
  ['an end position alone', { endPosition: { latitude: 1, longitude: 2 } }, /--Finding address$/],
])('%s', (_, fields, text) => {
  expect(show(fields).text).toMatch(text);
});

test('a button of the row does not open its options too', () => {
  const { openNotesModal, openOptionsModal } = show({ notes: 'Keys' });
  fireEvent.click(screen.getByRole('button', { name: 'Notes' }));
  expect([openNotesModal.mock.calls.length, openOptionsModal.mock.calls.length]).toEqual([1, 0]);
  fireEvent.click(screen.getByText('Zoe'));
  expect(openOptionsModal).toHaveBeenCalledTimes(1);
});
