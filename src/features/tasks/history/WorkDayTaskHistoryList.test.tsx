import { fireEvent, screen } from '@testing-library/react';
import { OrderedMap } from 'immutable';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { AlertProvider } from '@/components/dialogs/AlertProvider';
import { PortalHost } from '@/components/hosts/Portal';
import { renderInScreen } from '@/components/renderInScreen';
import { HOUR_MS } from '@/domain/dates/dates';
import type { TaskHistoryEntry } from '@/domain/records/task';
import type { WorkDay } from '@/domain/records/workDay';
import { t } from '@/i18n';
import { createStore } from '@/store/createStore';
import { seenBy } from '@/store/selectors/seenBy';
import { openTaskForm } from '../editors/taskForm';
import { WorkDayTaskHistoryList } from './WorkDayTaskHistoryList';

const cache = OrderedMap({ paint: openTaskForm({ id: 'paint', title: 'Paint' }, []) });
const store = createStore(seenBy('olga', {}, { workDayTasks: { cache, loaded: true } }));
const run = (id: string) => ({ id, taskId: 'paint', duration: 2 * HOUR_MS, startTime: '', endTime: '' });
const onUpdate = vi.fn();
beforeEach(() => onUpdate.mockClear());

const day = { id: 'day', employeeID: 'olga', date: '', queryDate: '', duration: 8 * HOUR_MS, tasks: [run('first')] };
const list = (change?: Partial<WorkDay>, entered?: TaskHistoryEntry[]) => (
  <Provider store={store}>
    <AlertProvider>
      <PortalHost>
        <WorkDayTaskHistoryList t={t} workDay={{ ...day, ...change }} entered={entered} onWorkDayUpdate={onUpdate} />
      </PortalHost>
    </AlertProvider>
  </Provider>
);
const press = async (name: string | RegExp, role = 'button') =>
  fireEvent.click(await screen.findByRole(role, { name }));

test('a delete spares the run that was filed while its question was open', async () => {
  const { rerender } = renderInScreen(list());
  await press(/^Paint/);
  await press('Delete', 'menuitem');
  await screen.findByText('Confirm Delete');
  rerender(list({ tasks: [run('first'), run('second')] }));
  await press('Delete');
  await vi.waitFor(() => expect(onUpdate.mock.calls).toEqual([[{ tasks: [run('second')] }, false]]));
});

test('a redone entry may take the whole day and no more, and replaces itself', async () => {
  renderInScreen(list());
  await press(/^Paint/);
  await press('Edit', 'menuitem');
  const type = async (text: string) =>
    fireEvent.change(await screen.findByLabelText('Hours'), { target: { value: text } });
  await type('9');
  await press('Confirm');
  await screen.findByText('Invalid duration');
  await press(/^OK$/i);
  await type('-08');
  await press('Confirm');
  expect(onUpdate.mock.calls).toEqual([[{ tasks: [{ ...run('first'), duration: 8 * HOUR_MS }] }, false]]);
});

test('half an hour may be typed as 0.5, over the minutes of before', async () => {
  renderInScreen(list());
  await press(/^Paint/);
  await press('Edit', 'menuitem');
  fireEvent.change(await screen.findByLabelText('Minutes'), { target: { value: '15' } });
  const hours = await screen.findByLabelText<HTMLInputElement>('Hours');
  fireEvent.focus(hours);
  for (const key of '0.5') fireEvent.change(hours, { target: { value: hours.value + key } });
  fireEvent.blur(hours);
  await press('Confirm');
  expect(onUpdate.mock.calls).toEqual([[{ tasks: [{ ...run('first'), duration: HOUR_MS / 2 }] }, false]]);
});

test('the Tab key passes the duration fields and leaves the time of the preset', async () => {
  renderInScreen(list());
  await press(/^Paint/);
  await press('Edit', 'menuitem');
  await press(/^Half of shift/, 'radio');
  const hours = screen.getByLabelText('Hours');
  fireEvent.focus(hours);
  fireEvent.keyDown(hours, { key: 'Tab' });
  fireEvent.blur(hours);
  await press('Confirm');
  expect(onUpdate.mock.calls).toEqual([[{ tasks: [{ ...run('first'), duration: 4 * HOUR_MS }] }, false]]);
});

test('before the clock-in a task is ended without a save', async () => {
  renderInScreen(list({ activeTask: { id: 'paint', duration: 0, startTime: '' } }));
  await press('End task');
  expect(onUpdate.mock.calls).toEqual([[{ activeTask: null }, false]]);
});

test('a time that is chosen after a change of clocks is that of the new clock', async () => {
  const night = { startTime: '2026-10-31T22:00:00-04:00', endTime: '2026-11-01T06:00:00-05:00' };
  renderInScreen(list({ ...night, duration: 9 * HOUR_MS, tasks: [{ ...run('first'), ...night }] }));
  await press(/^Paint/);
  await press('Edit', 'menuitem');
  await press(/^End of shift.*1:30am-6:00am$/, 'radio');
  const end = screen.getByRole('slider', { name: 'End' });
  fireEvent.keyDown(end, { key: 'ArrowLeft' });
  expect(end.getAttribute('aria-valuetext')).toBe('5:50am');
  await press('Confirm');
  const chosen = { startTime: 'Sun Nov 01 2026 01:30:00 GMT-0500', endTime: 'Sun Nov 01 2026 05:50:00 GMT-0500' };
  expect(onUpdate.mock.calls).toMatchObject([[{ tasks: [chosen] }, false]]);
});

test('a task stays in the list when the typed hours are moved away from it, which refuses them', async () => {
  const [early, late] = ['08:00', '13:00'].map((time) => `2026-10-19T${time}:00+00:00`);
  const shift = { startTime: late, endTime: '2026-10-19T17:00:00+00:00' };
  renderInScreen(
    list({ ...shift, tasks: [{ ...run('first'), startTime: early!, endTime: '2026-10-19T12:00:00+00:00' }] }),
  );
  await press(/^Paint/);
  await press('Delete', 'menuitem');
  await press('Delete');
  await vi.waitFor(() => expect(onUpdate.mock.calls).toEqual([[{ tasks: [] }, false]]));
});

test('of a clocked shift, what was entered beside its new times is in the list, and what the clock has filed there is not', async () => {
  const morning = { startTime: '2026-10-19T08:00:00+00:00', endTime: '2026-10-19T12:00:00+00:00' };
  const times = { startTime: '2026-10-19T13:00:00+00:00', endTime: '2026-10-19T17:00:00+00:00' };
  const tasks = ['filed', 'entered'].map((id) => ({ ...run(id), ...morning }));
  renderInScreen(list({ ...times, timerStart: times.startTime, tasks }, tasks.slice(1)));
  await press(/^Paint/);
  await press('Delete', 'menuitem');
  await press('Delete');
  await vi.waitFor(() => expect(onUpdate.mock.calls).toEqual([[{ tasks: tasks.slice(0, 1) }, false]]));
});
