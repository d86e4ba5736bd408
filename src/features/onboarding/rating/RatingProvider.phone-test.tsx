import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { requestReview } from 'expo-store-review';
import { AppState, Linking, Text } from 'react-native';
import { Provider } from 'react-redux';
import { initTranslations } from '@/i18n';
import en from '@/i18n/tables/en.json';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { seenBy } from '@/store/selectors/seenBy';
import { ownStorePage } from '../stores';
import { RatingProvider } from './RatingProvider';
import { useRateApp } from './useRateApp';

jest.mock('expo-store-review', () => ({ isAvailableAsync: async () => true, requestReview: jest.fn() }));
jest.mock('../stores');

const STORE_PAGE = 'https://store.test/ovanto';
const [MONDAY, TUESDAY, WEDNESDAY, NEXT_MONDAY] = [4, 5, 6, 11];
const setDay = (day: number) => jest.setSystemTime(new Date(2024, 2, day, 12));
const wait = (time = 1000) => act(() => jest.advanceTimersByTimeAsync(time));
const isAsking = () => screen.queryByText('Share the word') !== null;

function RateRow() {
  const rate = useRateApp();
  return rate && <Text onPress={rate}>Rate</Text>;
}

async function startOn(day: number) {
  setDay(day);
  const store = createStore(seenBy('zoe'));
  const activeUser = { id: 'zoe', email: null, emailVerified: true };
  store.dispatch({ type: ActionTypes.FIREBASE_AUTH_ACTIVE, activeUser });
  render(
    <Provider store={store}>
      <RatingProvider>
        <RateRow />
      </RatingProvider>
    </Provider>,
  );
  await wait();
}

beforeEach(async () => {
  jest.useFakeTimers();
  jest.clearAllMocks();
  jest.mocked(ownStorePage).mockReturnValue(STORE_PAGE);
  await Promise.all([initTranslations({ en }, 'en'), AsyncStorage.clear()]);
});
afterEach(() => jest.useRealTimers());

test('the question comes once, on another weekday than the first', async () => {
  const asked = [];
  for (const day of [MONDAY, NEXT_MONDAY, TUESDAY, WEDNESDAY]) {
    await startOn(day);
    asked.push(isAsking());
    screen.unmount();
  }
  expect(asked).toEqual([false, false, true, false]);
});

test("a first run that lasts asks on its return to the front, and a yes opens the store's prompt", async () => {
  const listen = jest.spyOn(AppState, 'addEventListener');
  await startOn(MONDAY);
  setDay(TUESDAY);
  for (const state of ['background', 'active'] as const) listen.mock.lastCall?.[1](state);
  await wait();
  fireEvent.press(screen.getByText('Yes'));
  await wait();
  expect(requestReview).toHaveBeenCalledTimes(1);
});

test('the row opens the store page once for a run of presses', async () => {
  const open = jest.spyOn(Linking, 'openURL').mockResolvedValue(true);
  await startOn(MONDAY);
  for (const pause of [300, 300, 300]) {
    fireEvent.press(screen.getByText('Rate'));
    await wait(pause);
  }
  expect(open.mock.calls).toEqual([[STORE_PAGE]]);
});

test('without a store page nothing is offered or noted', async () => {
  jest.mocked(ownStorePage).mockReturnValue('');
  await startOn(MONDAY);
  expect(screen.queryByText('Rate')).toBeNull();
  expect(await AsyncStorage.getItem('RATING_DATA')).toBeNull();
});
