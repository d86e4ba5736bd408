import { fireEvent, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { expect, onTestFinished, vi } from 'vitest';
import { AlertContext } from '@/components/dialogs/alert';
import { renderInScreen } from '@/components/renderInScreen';
import { OvertimeTypes } from '@/domain/constants';
import { DEFAULT_OVERTIME_SETTINGS, DEFAULT_PAID_BREAKS_SETTINGS } from '@/domain/company/defaults';
import type { Company } from '@/domain/records/company';
import type { SettingsEdit } from '@/features/account';
import { createStore } from '@/store/createStore';
import { PayrollSettingsModal, TimeClockSettingsModal } from './settingsModals';

const overtimeSettings = { ...DEFAULT_OVERTIME_SETTINGS, enabled: true };
const sunday = { id: 'sunday', percentIncrease: '10', days: [0] };
const COMPANY: Company = {
  pin: 'ann',
  owner: 'ann',
  name: 'Larkfield',
  timeFormatOption: 'DETAIL',
  overtimeSettings,
  shiftPremiums: [sunday],
};

const press = (text: string | RegExp) => fireEvent.click(screen.getByText(text));
const type = (label: string, value: string) => fireEvent.change(screen.getByLabelText(label), { target: { value } });
const last = (elements: HTMLElement[]) => elements.at(-1) ?? expect.unreachable();

function open(Sheet: typeof PayrollSettingsModal, opened = COMPANY) {
  const [alert, onSave, close, store] = [vi.fn(), vi.fn(), vi.fn(), createStore()];
  const sheet = (company: Company) => (
    <Provider store={store}>
      <AlertContext value={{ alert }}>
        <Sheet visible company={company} placement="onboarding" onSave={onSave} onRequestClose={close} />
      </AlertContext>
    </Provider>
  );
  const { rerender } = renderInScreen(sheet(opened));
  let stored = opened;
  let arrived: object | undefined;
  return {
    alert,
    close,
    changeMeanwhile(changes: Partial<Company>) {
      stored = { ...opened, ...changes };
      rerender(sheet(stored));
    },
    /** What is written then. It arrives, but its answer is lost. */
    save(): unknown {
      press('Save');
      const form: SettingsEdit | undefined = onSave.mock.lastCall?.[0];
      if (!form) return undefined;
      const written = Object.entries(form.changes(arrived ?? form.opened)).map(([field, value]) => [
        field,
        typeof value === 'function' ? value(stored) : value,
      ]);
      arrived = form.edited;
      return Object.fromEntries(written);
    },
  };
}

test('the time clock form hands over what was changed, and after a failed try also what was changed back', () => {
  const { save } = open(TimeClockSettingsModal);
  expect(save()).toStrictEqual({});
  press(/^GPS Location/);
  expect(save()).toStrictEqual({ locationEnabled: true });
  press(/^GPS Location/);
  press('See all settings');
  press('Only duration');
  expect(save()).toStrictEqual({ locationEnabled: false, timeFormatOption: 'SIMPLE', showBreakTimes: false });
});

test('a press beside the form closes it only while no switch was changed', () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const { close } = open(TimeClockSettingsModal);
  vi.advanceTimersByTime(1000);
  const pressBeside = () => {
    for (const layer of screen.getByRole('dialog').querySelectorAll('[tabindex="-1"]')) fireEvent.click(layer);
    return close.mock.calls.length;
  };
  const closings = [pressBeside()];
  fireEvent.pointerUp(screen.getByText(/^GPS Location/));
  press(/^GPS Location/);
  closings.push(pressBeside());
  expect(closings).toEqual([1, 1]);
});

test('a company without a format gets the one that the form shows', () => {
  const { save } = open(TimeClockSettingsModal, { ...COMPANY, timeFormatOption: undefined });
  expect(save()).toStrictEqual({ timeFormatOption: 'DETAIL' });
});

test.each(['37,5', '37:30'])('overtime may be typed as %s, and no other key goes along', (hours) => {
  const { save } = open(PayrollSettingsModal);
  type('Hours before overtime starts', hours);
  type('Wage increase', '1,75');
  expect(save()).toStrictEqual({ overtimeSettings: { ...overtimeSettings, cutOffHours: 37.5, percentIncrease: 1.75 } });
});

test.each([
  ['Wage increase', '', 'Incomplete Information'],
  ['Wage increase', '-1.5', 'Incomplete Information'],
  ['Hours before overtime starts', '-8', 'Incomplete Information'],
  ['Percent increase', '', 'Incomplete'],
  ['Percent increase', '-10', 'Incomplete'],
])('%s typed as "%s" stops the save', (label, text, title) => {
  const { save, alert } = open(PayrollSettingsModal);
  type(label, text);
  expect(save()).toBeUndefined();
  expect(alert.mock.lastCall?.[0]).toBe(title);
});

test('a premium needs days or times', () => {
  const { save } = open(PayrollSettingsModal);
  press('Between times');
  expect(save()).toBeUndefined();
  screen.getByText('Select days or times when shift premium applies');
});

test('a premium that another admin added meanwhile stays', () => {
  const { save, changeMeanwhile } = open(PayrollSettingsModal);
  const saturday = { id: 'saturday', wageIncrease: '2.00', days: [6] };
  type('Percent increase', '12,5');
  changeMeanwhile({ shiftPremiums: [sunday, saturday] });
  expect(save()).toStrictEqual({ shiftPremiums: [{ ...sunday, percentIncrease: '12.5' }, saturday] });
});

test.each<[what: string, choose: () => void, chosen: object]>([
  ['hours', () => fireEvent.click(last(screen.getAllByLabelText('Wednesday'))), { wageIncrease: '2.00', days: [0, 3] }],
  [
    'amount',
    () => type('Percent increase', '15'),
    { percentIncrease: '15', startTime: '14:00:00', endTime: '16:00:00', days: null },
  ],
])('whoever changes the %s of a premium takes over none of those that another admin chose', (_, choose, chosen) => {
  const { save, changeMeanwhile } = open(PayrollSettingsModal);
  const afternoon = { startTime: '14:00:00', endTime: '16:00:00', days: null };
  choose();
  changeMeanwhile({ shiftPremiums: [{ id: 'sunday', wageIncrease: '2.00', ...afternoon }] });
  expect(save()).toEqual({ shiftPremiums: [{ id: 'sunday', ...chosen }] });
});

test('a premium for some hours of certain weekdays shows both', () => {
  open(PayrollSettingsModal, {
    ...COMPANY,
    shiftPremiums: [{ ...sunday, startTime: '14:00:00', endTime: '16:00:00' }],
  });
  screen.getByText('4:00pm');
});

test('inside of overtime and paid breaks, what another admin changed meanwhile stays', () => {
  const paidBreaks = { enabled: true, allPaid: false, durationMins: '15' };
  const { save, changeMeanwhile } = open(PayrollSettingsModal, { ...COMPANY, paidBreaks });
  const daily = { ...overtimeSettings, type: OvertimeTypes.DAILY, cutOffHours: 8, days: [0] };
  type('Wage increase', '2');
  type('Minutes of paid break time', '30');
  changeMeanwhile({ overtimeSettings: daily, paidBreaks: DEFAULT_PAID_BREAKS_SETTINGS });
  const saved = {
    overtimeSettings: { ...daily, percentIncrease: 2 },
    // Whoever sets the minutes sees them paid.
    paidBreaks: { enabled: true, allPaid: false, durationMins: '30' },
  };
  expect(save()).toStrictEqual(saved);

  // The hours that are typed now are meant for a week.
  changeMeanwhile(saved);
  type('Wage increase', '1.5');
  type('Hours before overtime starts', '44');
  expect(save()).toStrictEqual({ overtimeSettings: { ...overtimeSettings, cutOffHours: 44, days: [0] } });
});

test('overtime is paid as its page showed it, when another admin has switched it off meanwhile', () => {
  const daily = { ...overtimeSettings, type: OvertimeTypes.DAILY, cutOffHours: 8 };
  const { save, changeMeanwhile } = open(PayrollSettingsModal, { ...COMPANY, overtimeSettings: daily });
  type('Wage increase', '2');
  changeMeanwhile({ overtimeSettings: DEFAULT_OVERTIME_SETTINGS });
  expect(save()).toStrictEqual({ overtimeSettings: { ...daily, percentIncrease: 2 } });
});

test('two admins who switch overtime on at once pay it as one of them sees it', () => {
  const { save, changeMeanwhile } = open(PayrollSettingsModal, { ...COMPANY, overtimeSettings: undefined });
  fireEvent.click(screen.getAllByText('Disabled')[0] ?? expect.unreachable());
  changeMeanwhile({
    overtimeSettings: { ...overtimeSettings, type: OvertimeTypes.DAILY, percentIncrease: 2, days: [0] },
  });
  expect(save()).toStrictEqual({ overtimeSettings });
});

test('what another admin corrected after a save that seemed to fail stays', () => {
  const { save, changeMeanwhile } = open(PayrollSettingsModal);
  type('Wage increase', '2');
  type('Percent increase', '20');
  save();
  changeMeanwhile({
    overtimeSettings: { ...overtimeSettings, percentIncrease: 1.75 },
    shiftPremiums: [{ ...sunday, percentIncrease: '15' }],
  });
  expect(save()).toStrictEqual({});
});

test('premiums are taken back when a save that seemed to fail has arrived', () => {
  const { save, changeMeanwhile } = open(PayrollSettingsModal);
  type('Percent increase', '20');
  press('Add shift premium');
  fireEvent.change(last(screen.getAllByLabelText('Percent increase')), { target: { value: '5' } });
  fireEvent.click(last(screen.getAllByText('On days')));
  fireEvent.click(last(screen.getAllByLabelText('Monday')));
  changeMeanwhile(save() ?? expect.unreachable());

  fireEvent.click(last(screen.getAllByLabelText('Delete')));
  type('Percent increase', '10');
  expect(save()).toStrictEqual({ shiftPremiums: [sunday] });
});
