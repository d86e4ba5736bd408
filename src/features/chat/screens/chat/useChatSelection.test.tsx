import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render } from '@testing-library/react';
import { useEffect } from 'react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { AlertContext, type ShowAlert } from '@/components/dialogs/alert';
import { ToastContext } from '@/components/feedback/toast';
import type { Chat } from '@/domain/records/chat';
import { navigationRef } from '@/services/navigation/navigationRef';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { useChatSelection } from './useChatSelection';

const getChat = vi.hoisted(() => vi.fn<() => Promise<Chat | undefined>>());
vi.mock('../../operations/chats', () => ({ getChat }));

const Stack = createNativeStackNavigator();

let shown = {};
function open() {
  const store = createStore();
  const [alert, toast] = [vi.fn<ShowAlert>(), { show: vi.fn() }];
  function Chats() {
    const { chat, wanted, goToChat } = useChatSelection('pin', vi.fn(), vi.fn());
    useEffect(() => void (goTo = goToChat));
    shown = { chat: chat.id, wanted };
    return null;
  }
  render(
    <Provider store={store}>
      <AlertContext value={{ alert }}>
        <ToastContext value={toast}>
          <NavigationContainer ref={navigationRef}>
            <Stack.Navigator>
              <Stack.Screen name="chat" component={Chats} />
            </Stack.Navigator>
          </NavigationContainer>
        </ToastContext>
      </AlertContext>
    </Provider>,
  );
  return { store, alert, toast };
}
let goTo: (chat: Chat) => void;

const lastMessage = { messageType: 'text', messageData: 'Hi', createdAt: 1, senderId: 'ben' } as const;
const group: Chat = { id: 'group', users: ['ann', 'ben', 'cy'], lastMessage };

test.each<[string, Chat, boolean, string, number]>([
  ['that somebody else closes is left, with a word about it', group, false, 'team_chat', 1],
  ['that the user deletes is left', group, true, 'team_chat', 0],
  ['that is new stays when its first message is taken back', { ...group, lastMessage: undefined }, false, 'group', 0],
  ['of a task stays, because everybody may write in it', { ...group, type: 'task_chat' }, false, 'group', 0],
])('an open chat %s', async (_, chat, isDeleted, left, alerts) => {
  const { store, alert } = open();
  const list = (chatHistoryData: Chat[]) =>
    store.dispatch({ type: ActionTypes.LOAD_CHAT_HISTORY_REQUEST_SUCCESS, chatHistoryData, jobs: {}, schedules: {} });
  act(() => void list([chat]));
  act(() => goTo(chat));
  act(() => void store.dispatch({ type: ActionTypes.SET_ACTIVE_CHAT_SCREEN, activeChatData: chat }));
  if (isDeleted) {
    act(() => void store.dispatch({ type: ActionTypes.DELETE_CHAT_REQUEST, chat }));
    act(() => void store.dispatch({ type: ActionTypes.DELETE_CHAT_SUCCESS, chat }));
  } else act(() => void list([]));
  expect(shown).toMatchObject({ chat: left });
  expect(alert).toHaveBeenCalledTimes(alerts);
});

test('a tapped notice keeps what is typed: its chat stays wanted when it cannot be read, unless it is gone, and an open one stays open', async () => {
  const { toast } = open();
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
