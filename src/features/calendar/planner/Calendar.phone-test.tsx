import { act, render, screen } from '@testing-library/react-native';
import { State, type PanGesture } from 'react-native-gesture-handler';
import { fireGestureHandler, getByGestureTestId } from 'react-native-gesture-handler/jest-utils';
import { Provider } from 'react-redux';
import { DateKeys } from '@/domain/constants';
import { initTranslations } from '@/i18n';
import en from '@/i18n/tables/en.json';
import { createStore } from '@/store/createStore';
import { seenBy } from '@/store/selectors/seenBy';
import { Calendar } from './Calendar';

jest.mock('@/features/workdays', () => ({ getRecordedDates: () => () => () => {} }));

const wait = (time: number) => act(async () => void (await jest.advanceTimersByTimeAsync(time)));
const drag = (id: string, end: object) =>
  act(() =>
    fireGestureHandler<PanGesture>(getByGestureTestId(id), [{ state: State.ACTIVE }, { ...end, state: State.END }]),
  );

beforeAll(() => initTranslations({ en }, 'en'));
beforeEach(() => {
  jest.useFakeTimers({ now: Date.parse('2024-03-05T12:00:00Z') });
  render(
    <Provider store={createStore(seenBy('olga'))}>
      <Calendar dateKey={DateKeys.daily} initialDate="2024-03-05" />
    </Provider>,
  );
});
afterEach(() => void jest.useRealTimers());

test('two quick swipes move by two months, and the pages beside the shown one are out of reach', async () => {
  drag('pager', { translationX: -20, velocityX: -900 });
  await wait(50);
  drag('pager', { translationX: -20, velocityX: -900 });
  await wait(500);
  await wait(200);
  screen.getByText('May 1 - May 31');
  screen.getByRole('button', { name: /May 1,/, selected: true });
  expect(screen.queryByLabelText(/June 15,/)).toBeNull();
  screen.getByLabelText(/June 15,/, { includeHiddenElements: true });
});

test('it is pulled open and flicked shut', async () => {
  drag('calendar', { translationY: 60, velocityY: 100 });
  await wait(500);
  screen.getByRole('button', { name: 'Mar 1 - Mar 31', expanded: true });
  drag('calendar', { translationY: 30, velocityY: -300 });
  await wait(500);
  screen.getByRole('button', { name: 'Mar 1 - Mar 31', expanded: false });
});
