import { BottomSheetModalProvider } from '@gorhom/bottom-sheet';
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { fireEvent, render, screen } from '@testing-library/react-native';
import { Provider } from 'react-redux';
import { initTranslations } from '@/i18n';
import en from '@/i18n/tables/en.json';
import { createStore } from '@/store/createStore';
import { TimeClockSettings } from '../../timeClock/TimeClockSettings';
import { SettingsPage } from './SettingsPage';

jest.mock('expo-intent-launcher', () => ({}));
jest.mock('react-native-webview', () => ({ WebView: () => null }));
const Stack = createNativeStackNavigator();

test('the page is held against a swipe only while a setting is changed', async () => {
  await initTranslations({ en }, 'en');
  render(
    <Provider store={createStore()}>
      <BottomSheetModalProvider>
        <NavigationContainer initialState={{ routes: [{ name: 'list' }, { name: 'form' }] }}>
          <Stack.Navigator>
            <Stack.Screen name="list">{() => null}</Stack.Screen>
            <Stack.Screen name="form">{() => <SettingsPage title="Clock" Form={TimeClockSettings} />}</Stack.Screen>
          </Stack.Navigator>
        </NavigationContainer>
      </BottomSheetModalProvider>
    </Provider>,
  );
  const box = () => screen.getAllByRole('checkbox')[0]!;
  const isHeld = () => {
    let view: ReturnType<typeof box> | null = box();
    while (view && String(view.type) !== 'RNSScreen') view = view.parent;
    return Boolean(view?.props.preventNativeDismiss);
  };
  expect(isHeld()).toBe(false);
  for (const held of [true, false]) {
    fireEvent.press(box());
    expect(isHeld()).toBe(held);
  }
});
