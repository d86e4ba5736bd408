import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { render, screen } from '@testing-library/react-native';
import { Provider } from 'react-redux';
import { initTranslations } from '@/i18n';
import en from '@/i18n/tables/en.json';
import { createStore } from '@/store/createStore';
import { seenBy } from '@/store/selectors/seenBy';
import { SettingsScreen } from './SettingsScreen';

jest.mock('@/features/account', () => ({}));

const Stack = createNativeStackNavigator();

test('phones have settings of their own', async () => {
  await initTranslations({ en }, 'en');
  render(
    <Provider store={createStore(seenBy('zoe'))}>
      <NavigationContainer>
        <Stack.Navigator>
          <Stack.Screen name="settings" component={SettingsScreen} />
        </Stack.Navigator>
      </NavigationContainer>
    </Provider>,
  );
  for (const title of ['App Language', 'Tab Bar Settings', 'Advanced']) screen.getByText(title);
});
