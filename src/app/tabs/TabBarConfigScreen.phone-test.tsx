import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Provider } from 'react-redux';
import { initTranslations } from '@/i18n';
import en from '@/i18n/tables/en.json';
import { createStore } from '@/store/createStore';
import { seenBy } from '@/store/selectors/seenBy';
import { TabBarConfigScreen } from './TabBarConfigScreen';

beforeAll(() => initTranslations({ en }, 'en'));
beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('the store follows a choice a moment later, and "more" always stays; defaults win over a waiting choice', () => {
  const store = createStore(seenBy('olga'));
  const tabs = () => store.getState().tabBar.adminTabs.join(' ');
  render(
    <Provider store={store}>
      <TabBarConfigScreen />
    </Provider>,
  );
  const press = (text: string) => fireEvent.press(screen.getByText(text));
  press('Time Off');
  press('Planner');
  expect(tabs()).toBe('planner chat jobs employees more');
  act(() => jest.advanceTimersByTime(60));
  expect(tabs()).toBe('chat jobs time-off more');

  press('Files');
  press('Use default tabs');
  act(() => jest.advanceTimersByTime(60));
  expect(tabs()).toBe('planner chat jobs employees more');
  expect(screen.getByText('Using default tabs')).toBeTruthy();
});
