import { NavigationContext, NavigationRouteContext } from '@react-navigation/native';
import { act, fireEvent, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { onTestFinished, vi } from 'vitest';
import { pause } from '@/domain/utils/pause';
import { AlertContext, type ShowAlert } from '@/components/dialogs/alert';
import { renderInScreen } from '@/components/renderInScreen';
import type { DateRange } from '@/domain/records/dateRange';
import { initTranslations } from '@/i18n';
import en from '@/i18n/tables/en.json';
import { requestFile } from '@/services/server/appServer';
import type { TabRoutes } from '@/services/navigation/routes';
import { createStore } from '@/store/createStore';
import { initial, seenBy } from '@/store/selectors/seenBy';
import { ExportScreen } from './ExportScreen';

vi.mock('@/services/server/appServer', () => ({ requestFile: vi.fn() }));
vi.mock('@/features/workdays', async (load) => ({ ...(await load<object>()), getRecordedDates: () => () => {} }));
await initTranslations({ en }, 'en');

const file = { data: 'JVBERg==', name: 'report.pdf', type: 'application/pdf' };
const firstHalf: DateRange = { start: '2024-03-01', end: '2024-03-15' };
const secondHalf: DateRange = { start: '2024-03-16', end: '2024-03-31' };

const crew = {
  zoe: { id: 'zoe', name: 'Zoe', roleId: 'crew', isAdmin: true, email: 'zoe@crew.test' },
  ann: { id: 'ann', name: 'Ann', email: 'ann@crew.test' },
};
const seen = seenBy('olga', {}, { employees: { ...initial.employees, data: crew } });
const olga = { ...seen.activeUser.data, email: 'olga@crew.test' };
const state = { ...seen, activeUser: { ...seen.activeUser, data: olga } };

const navigation = { isFocused: () => true, canGoBack: () => false, addListener: () => () => {}, getState: () => ({}) };

const alert = vi.fn<ShowAlert>();

async function open(store: ReturnType<typeof createStore>, params: TabRoutes['export-timesheets']) {
  const at = (shown: typeof params) => (
    <Provider store={store}>
      <AlertContext value={{ alert }}>
        <NavigationContext value={navigation as never}>
          <NavigationRouteContext value={{ key: 'export', name: 'export-timesheets', params: shown }}>
            <ExportScreen />
          </NavigationRouteContext>
        </NavigationContext>
      </AlertContext>
    </Provider>
  );
  const { rerender } = await act(async () => renderInScreen(at(params)));
  return (next: typeof params) => act(async () => rerender(at(next)));
}

const address = () => screen.getByRole<HTMLInputElement>('textbox', { name: 'Email to this address' });

async function send(email = 'a@b.test') {
  fireEvent.change(address(), { target: { value: email } });
  await act(async () => fireEvent.click(screen.getByRole('button', { name: 'Export Report' })));
}

test('whoever opens the export for other days finds its form, not the success of the last one', async () => {
  vi.mocked(requestFile).mockResolvedValue(file);
  const openAgain = await open(createStore(state), { dateRange: firstHalf });
  await send();
  expect(screen.getByText('Export sent to a@b.test')).toBeTruthy();
  await openAgain({ dateRange: secondHalf });
  await send();
  expect(vi.mocked(requestFile).mock.calls.map(([, body]) => body)).toMatchObject([firstHalf, secondHalf]);
});

test('a report that is under way shows its own days, whichever are asked for next', async () => {
  let finish: (sent: typeof file) => void = () => {};
  vi.mocked(requestFile).mockReturnValue(new Promise((resolve) => (finish = resolve)));
  const openAgain = await open(createStore(state), { dateRange: firstHalf });
  await send('ann@crew.test');
  await openAgain({ dateRange: secondHalf });
  expect(screen.getByText('Mar 01 2024 - Mar 15 2024 Timesheets')).toBeTruthy();
  expect(screen.getByText('Sending email to ann@crew.test')).toBeTruthy();
  await act(async () => finish(file));
  expect(screen.getByText('Mar 01 2024 - Mar 15 2024 Timesheets')).toBeTruthy();
  fireEvent.click(screen.getByRole('button', { name: 'Back' }));
  await send();
  expect(vi.mocked(requestFile).mock.lastCall?.[1]).toMatchObject(secondHalf);
});

test('whoever has not verified their address reads that the report waits for it', async () => {
  vi.mocked(requestFile).mockRejectedValue(new Error('email-not-verified'));
  await open(createStore(state), { dateRange: firstHalf });
  await send();
  expect(alert.mock.lastCall?.[1]).toMatch(/^Your report has not been sent yet. .*press "Export Report"/);
});

test('a role that is chosen in the planner narrows the people in the form as it does the report', async () => {
  await open(createStore({ ...state, roles: { ...initial.roles, selectedRoleId: 'crew' } }), undefined);
  expect(screen.getByRole('img', { name: 'Add employees, Zoe' })).toBeTruthy();
  await send();
  expect(vi.mocked(requestFile).mock.lastCall?.[1]).toMatchObject({ roleId: 'crew', employeeIds: undefined });
});

test.each([
  ['Ann@crew.test', 'ann', 'Ann@crew.test'],
  ['ann@crew.test', 'zoe', 'olga@crew.test'],
  ['ann@crew.test', 'everybody', 'olga@crew.test'],
  ['zoe@crew.test', 'everybody', 'zoe@crew.test'],
  ['books@tax.test', 'everybody', 'books@tax.test'],
])('after a report to %s, the next one of %s is offered to %s', async (last, who, offered) => {
  vi.mocked(requestFile).mockResolvedValue(file);
  const openAgain = await open(createStore(state), { employeeId: 'ann' });
  await send(last);
  await openAgain({ dateRange: secondHalf, employeeId: who === 'everybody' ? undefined : who });
  expect(address().value).toBe(offered);
});

test('after a report to its own person, the same form offers another address for the report of all', async () => {
  vi.mocked(requestFile).mockResolvedValue(file);
  await open(createStore(state), { employeeId: 'ann' });
  await send('ann@crew.test');
  fireEvent.click(screen.getByRole('button', { name: 'Back' }));
  expect(address().value).toBe('ann@crew.test');
  fireEvent.click(screen.getByRole('button', { name: /^Add employees/ }));
  fireEvent.click(screen.getByRole('checkbox', { name: 'Zoe' }));
  expect(address().value).toBe('olga@crew.test');
});

test('who comes back on another day finds a new form, with whoever was hired since', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2024, 2, 15, 17) });
  onTestFinished(() => void vi.useRealTimers());
  await open(createStore(state), undefined);
  fireEvent.click(screen.getByRole('button', { name: /^Add employees/ }));
  fireEvent.click(screen.getByRole('checkbox', { name: 'Zoe' }));
  fireEvent.change(address(), { target: { value: 'a@b.test' } });
  const comeBack = async (day: number) => {
    vi.setSystemTime(new Date(2024, 2, day, 18));
    window.dispatchEvent(new Event('focus'));
    await act(() => pause(350));
    return [screen.getByRole('img', { name: /^Add employees/ }).getAttribute('aria-label'), address().value];
  };
  expect(await comeBack(15)).toEqual(['Add employees, Ann, Olga', 'a@b.test']);
  expect(await comeBack(29)).toEqual(['Add employees, Ann, Olga, Zoe', 'olga@crew.test']);
});
