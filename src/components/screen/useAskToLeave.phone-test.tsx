import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { DeviceEventEmitter, Text } from 'react-native';
import { useAskToLeave } from './useAskToLeave';

const Stack = createNativeStackNavigator();

/** The system takes a screen away first and tells then, unless it was asked to hold it. */
function swipeBack(): void {
  const content = screen.getByText('form');
  let view: typeof content | null = content;
  while (view && String(view.type) !== 'RNSScreen') view = view.parent;
  const event = view?.props.preventNativeDismiss ? 'nativeDismissCancelled' : 'dismissed';
  fireEvent(content, event, { nativeEvent: { dismissCount: 1 } });
}

test.each([
  ['a swipe', swipeBack],
  ["the screen's own button", () => fireEvent.press(screen.getByText('form'))],
  ["Android's button", () => act(() => DeviceEventEmitter.emit('hardwareBackPress'))],
])('%s asks first where something would be lost, and leaves at once elsewhere', (_, goBack) => {
  const ask = jest.fn<void, [() => void]>();
  let isNeeded = true;
  const Form = () => <Text onPress={useAskToLeave(() => isNeeded, ask).leave}>form</Text>;
  const open = () => {
    render(
      <NavigationContainer>
        <Stack.Navigator screenOptions={{ headerShown: false }}>
          <Stack.Screen name="list">
            {({ navigation }) => <Text onPress={() => navigation.navigate('form')}>list</Text>}
          </Stack.Screen>
          <Stack.Screen name="form" component={Form} />
        </Stack.Navigator>
      </NavigationContainer>,
    );
    fireEvent.press(screen.getByText('list'));
  };
  open();
  goBack();
  expect(ask).toHaveBeenCalledTimes(1);
  expect(screen.getByText('form')).toBeTruthy();
  act(() => ask.mock.calls[0]?.[0]());
  expect(screen.queryByText('form')).toBeNull();

  isNeeded = false;
  open();
  goBack();
  expect(ask).toHaveBeenCalledTimes(1);
  expect(screen.queryByText('form')).toBeNull();
});
