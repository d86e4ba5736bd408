import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render } from '@testing-library/react-native';
import { Provider } from 'react-redux';
import { navigationRef, rootNavigation } from '@/services/navigation/navigationRef';
import { createStore } from '@/store/createStore';
import { openLink } from '../message/links';
import { ChatMessagingScreen } from './conversation/ChatMessagingScreen';
import { TaskChatScreen } from './TaskChatScreen';

jest.mock('./conversation/ChatMessagingScreen', () => ({ ChatMessagingScreen: jest.fn(() => null) }));

const Empty = () => null;
const Stack = createNativeStackNavigator();

test("a link in a task's chat opens its page, and Back leads to the chat again", async () => {
  render(
    <Provider store={createStore()}>
      <NavigationContainer ref={navigationRef}>
        <Stack.Navigator>
          <Stack.Screen name="job-details" component={Empty} />
          <Stack.Screen name="task-chat" component={TaskChatScreen} />
          <Stack.Screen name="web-fallback" component={Empty} />
        </Stack.Navigator>
      </NavigationContainer>
    </Provider>,
  );
  const screenAfter = async (step: () => void) => {
    await act(async () => step());
    await act(() => new Promise(requestAnimationFrame));
    return rootNavigation.getCurrentRoute()?.name;
  };
  const close = () => jest.mocked(ChatMessagingScreen).mock.lastCall?.[0].close();

  expect(await screenAfter(() => rootNavigation.navigate('task-chat'))).toBe('task-chat');
  expect(await screenAfter(() => openLink('Https://roof.test', jest.fn(), close))).toBe('web-fallback');
  expect(rootNavigation.getCurrentRoute()?.params).toEqual({ uri: 'https://roof.test' });
  expect(await screenAfter(rootNavigation.goBack)).toBe('task-chat');
  expect(await screenAfter(close)).toBe('job-details');
});
