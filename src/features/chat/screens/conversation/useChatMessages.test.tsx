import { act, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import type { Chat, ChatMessage } from '@/domain/records/chat';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { layOver, readStored, selectStored } from '@/store/persistence/slices';
import { encodeSlice } from '@/store/persistence/encode';
import type { RootState } from '@/store/rootReducer';
import { initial, seenBy } from '@/store/selectors/seenBy';
import { ChatIntro } from '../../conversation/ChatIntro';
import type { MessagePage } from '../../listeners/messageFeed';
import { useChatMessagesLoading } from './useChatMessages';

/** The server's answer to the chat that is open. */
let answer: (page: MessagePage) => void;
vi.mock('../../listeners/messageFeed', () => ({
  createMessageFeed() {
    let page: MessagePage = { messages: [], loading: true };
    return {
      getPage: () => page,
      loadMore: () => {},
      subscribe(onChange: () => void) {
        answer = (next) => {
          page = next;
          onChange();
        };
        return () => {};
      },
    };
  },
}));

const lastMessage = { messageType: 'text', messageData: 'Gate 4711', createdAt: 2, senderId: 'zoe' } as const;
const chat: Chat = { id: 'pair', users: ['ann', 'zoe'], lastMessage };
const message = (messageData: string, createdAt: number): ChatMessage => ({
  ...lastMessage,
  id: messageData,
  chatId: chat.id,
  messageData,
  createdAt,
});
const hello = message('Hello', 1);
const gate = message('Gate 4711', 2);
const thanks = message('Thanks', 3);
const listed = (chatHistoryData: Chat[]) =>
  ({ type: ActionTypes.LOAD_CHAT_HISTORY_REQUEST_SUCCESS, chatHistoryData, jobs: {}, schedules: {} }) as const;

function Conversation() {
  const { messages, lastPage } = useChatMessagesLoading(chat.id, 'c');
  const press = () => {};
  return (
    <>
      <ChatIntro chat={chat} isLastPage={lastPage} showUsersModal={press} showTaskModal={press} />
      <output>{messages.map(({ messageData }) => messageData).join()}</output>
    </>
  );
}

function open(state: RootState) {
  const store = createStore(state);
  const { unmount } = render(<Conversation />, {
    wrapper: ({ children }) => <Provider store={store}>{children}</Provider>,
  });
  return { ...store, close: unmount };
}

/** As the device brings it back, without a connection. */
function restarted(state: RootState): RootState {
  const texts = Object.fromEntries([...selectStored(state)].map(([name, slice]) => [name, encodeSlice(slice)]));
  return { ...layOver(initial, readStored(initial, texts)), network: { ...initial.network, connected: false } };
}

const shown = () => screen.getByRole('status').textContent;

test('after a restart without a connection a chat shows what was read there, until the server knows better', () => {
  const before = open(seenBy('ann'));
  act(() => void before.dispatch(listed([chat])));
  // On a slow line, the newest may be known long before the rest.
  act(() => answer({ messages: [gate], loading: true }));
  expect(screen.queryByText('Your conversation begins here...')).toBeNull();
  act(() => answer({ messages: [gate, hello], loading: false, lastPage: true }));
  expect(screen.getByText('Your conversation begins here...')).toBeTruthy();
  before.close();

  const offline = open(restarted(before.getState()));
  expect(shown()).toBe('Gate 4711,Hello');
  expect(screen.getByText('No Internet Connection')).toBeTruthy();
  expect(screen.queryByText('Your conversation begins here...')).toBeNull();
  // Sent at the line's return, before the chat itself has come.
  act(() => answer({ messages: [thanks], loading: true }));
  expect(shown()).toBe('Thanks,Gate 4711,Hello');
  // Deleted meanwhile.
  act(() => answer({ messages: [thanks, gate], loading: false, lastPage: true }));
  expect(shown()).toBe('Thanks,Gate 4711');
  offline.close();

  // No longer a member.
  const left = open(restarted(offline.getState()));
  expect(shown()).toBe('Thanks,Gate 4711');
  act(() => void left.dispatch(listed([])));
  expect(shown()).toBe('');
  left.close();
  open(restarted(left.getState()));
  expect(shown()).toBe('');
});
