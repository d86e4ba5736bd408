import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { ToastContext } from '@/components/feedback/toast';
import type { Chat } from '@/domain/records/chat';
import { navigationRef } from '@/services/navigation/navigationRef';
import { createStore } from '@/store/createStore';
import { useChatSelection } from './useChatSelection';

const getChat = vi.hoisted(() => vi.fn<() => Promise<Chat | undefined>>());
vi.mock('../../operations/chats', () => ({ getChat }));

const Stack = createNativeStackNavigator();

test('a tapped notice keeps what is typed: its chat stays wanted when it cannot be read, unless it is gone, and an open one stays open', async () => {
  const toast = { show: vi.fn() };
  const [openPane, closePane] = [vi.fn(), vi.fn()];
  let shown = {};
  function Chats() {
    const { chat, wanted } = useChatSelection('pin', openPane, closePane);
    shown = { chat: chat.id, wanted };
    return null;
  }
  render(
    <Provider store={createStore()}>
      <ToastContext value={toast}>
        <NavigationContainer ref={navigationRef}>
          <Stack.Navigator>
            <Stack.Screen name="chat" component={Chats} />
          </Stack.Navigator>
        </NavigationContainer>
      </ToastContext>
    </Provider>,
  );
  const tapNotice = () => act(async () => navigationRef.navigate('chat', { chat: 'pair' }));

  getChat.mockRejectedValueOnce(new Error('timeout'));
  await tapNotice();
  expect(shown).toEqual({ chat: 'team_chat', wanted: 'pair' });
  expect(toast.show).toHaveBeenCalledTimes(1);

  // The server says that it is gone, or closed to the user.
  for (const answer of [async () => undefined, () => Promise.reject(new Error('permission-denied'))]) {
    getChat.mockImplementationOnce(answer);
    await tapNotice();
    expect(shown).toEqual({ chat: 'team_chat', wanted: undefined });
    expect(navigationRef.getCurrentRoute()?.params).toEqual({ chat: undefined });
  }

  getChat.mockResolvedValueOnce({ id: 'pair', users: ['ann', 'ben'] });
  await tapNotice();
  expect(shown).toEqual({ chat: 'pair', wanted: undefined });

  getChat.mockReturnValueOnce(new Promise(() => {}));
  await tapNotice();
  expect(getChat).toHaveBeenCalledTimes(5);
  expect(shown).toEqual({ chat: 'pair', wanted: undefined });
});
