import { act, fireEvent, screen } from '@testing-library/react';
import createBidi from 'bidi-js';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { renderInScreen } from '@/components/renderInScreen';
import { DateKeys, DateRangeModes, PayPeriods } from '@/domain/constants';
import { changeMomentLocale } from '@/domain/dates/localizedDates';
import type { RecordedDate } from '@/domain/records/recordedDate';
import { formatDateRange } from '@/domain/utils/format';
import { getRecordedDates } from '@/features/workdays';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { seenBy } from '@/store/selectors/seenBy';
import { changeDateRangeMode } from '../selection';
import { Calendar } from './Calendar';
import { getDiscs } from './dayMarks';

vi.mock('@/features/workdays', () => ({ getRecordedDates: vi.fn(() => () => () => {}) }));
vi.mock('./dayMarks', { spy: true });

const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));
const worked = () => screen.queryAllByRole('button', { name: /Worked/ }).map((cell) => cell.textContent);

function show() {
  const store = createStore(seenBy('olga', { payPeriod: PayPeriods.TWICE_MONTHLY, cutOffs: [15, 'LAST_DAY'] }));
  const calendar = (userId?: string) => (
    <Provider store={store}>
      <Calendar dateKey={DateKeys.daily} initialDate="2024-03-05" userId={userId} />
    </Provider>
  );
  const { rerender } = renderInScreen(calendar());
  const range = { start: '2024-03-01', end: '2024-03-15' };
  const deliver = (records: Record<string, RecordedDate>) =>
    act(() => {
      store.dispatch({
        type: ActionTypes.RECORDED_DATES_REQUEST_SUCCESS,
        recordedDates: Object.entries(records),
        formattedDateRange: formatDateRange(range),
        dateRange: range,
        extrapolateDateRange: range,
      });
    });
  return { store, deliver, showMember: (userId: string) => rerender(calendar(userId)) };
}

test('the range follows the selected day, the arrows and the mode, and its records are loaded', () => {
  const { store } = show();
  const expectShown = (day: string, start: string, end: string) => {
    const { currentDate, currentDateRange } = store.getState().dates;
    expect([currentDate.get(DateKeys.daily), currentDateRange.get(DateKeys.daily)]).toEqual([day, { start, end }]);
    expect(getRecordedDates).toHaveBeenLastCalledWith({ start, end }, true, true, DateKeys.daily);
  };
  expectShown('2024-03-05', '2024-03-01', '2024-03-15');
  press(/February 27,/);
  expectShown('2024-02-27', '2024-02-16', '2024-02-29');
  press('Prev');
  expectShown('2024-02-15', '2024-02-01', '2024-02-15');
  act(() => void store.dispatch(changeDateRangeMode(DateRangeModes.monthly)));
  expectShown('2024-02-15', '2024-02-01', '2024-02-29');
  press('Next');
  expectShown('2024-03-01', '2024-03-01', '2024-03-31');
});

test('a clock-in renders one day, and another member brings their own marks', () => {
  const { deliver, showMember } = show();
  deliver({ '2024-03-04': { user: { ann: ['a'] } } });
  vi.mocked(getDiscs).mockClear();
  deliver({ '2024-03-04': { user: { ann: ['a'] } }, '2024-03-06': { user: { zoe: ['b'] } } });
  expect(getDiscs).toHaveBeenCalledTimes(1);

  expect(worked()).toEqual(['4', '6']);
  showMember('ann');
  expect(worked()).toEqual(['4']);
  showMember('zoe');
  expect(worked()).toEqual(['6']);
});

test('an Arabic range is read from the right up to its year', async () => {
  await changeMomentLocale('ar');
  show();
  const title = screen.getByRole('button', { name: /\s-\s/ }).textContent;
  const bidi = createBidi();
  const drawn = bidi.getReorderedIndices(title, bidi.getEmbeddingLevels(title, 'rtl')).map((index) => title[index]);
  expect(drawn.join('').match(/\d+/g)).toEqual(['2024', '15', '1']);
});
