import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { fireGestureHandler, getByGestureTestId } from 'react-native-gesture-handler/jest-utils';
import { Provider } from 'react-redux';
import { initTranslations } from '@/i18n';
import en from '@/i18n/tables/en.json';
import { createStore } from '@/store/createStore';
import { seenBy } from '@/store/selectors/seenBy';
import { TabBarConfigScreen } from './TabBarConfigScreen';

beforeAll(() => initTranslations({ en }, 'en'));
beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

function open() {
  const store = createStore(seenBy('olga'));
  render(
    <Provider store={store}>
      <TabBarConfigScreen />
    </Provider>,
  );
  return () => store.getState().tabBar.adminTabs.join(' ');
}

const press = (text: string) => fireEvent.press(screen.getByText(text));
const pass = (time: number) => act(() => jest.advanceTimersByTime(time));

test('the bar follows a choice a moment later and keeps "more"; the defaults win over a waiting choice', () => {
  const tabs = open();
  press('Time Off');
  press('Planner');
  expect(tabs()).toBe('planner chat jobs employees more');
  pass(60);
  expect(tabs()).toBe('chat jobs time-off more');

  press('Files');
  press('Use default tabs');
  pass(60);
  expect(tabs()).toBe('planner chat jobs employees more');
  expect(screen.getByText('Using default tabs')).toBeTruthy();
});

test('a tab that is dragged to the end stands there; one that is only touched changes nothing', () => {
  const tabs = open();
  const drag = (translationX: number) => {
    act(() => fireGestureHandler(getByGestureTestId('planner'), [{}, { translationX }]));
    pass(100);
  };
  drag(0);
  expect(screen.getByText('Using default tabs')).toBeTruthy();
  drag(2000);
  expect(tabs()).toBe('chat jobs employees planner more');
});
