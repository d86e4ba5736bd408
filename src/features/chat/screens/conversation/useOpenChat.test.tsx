import { act, renderHook } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import type { Chat, ChatMessage } from '@/domain/records/chat';
import { createStore } from '@/store/createStore';
import { initial, seenBy } from '@/store/selectors/seenBy';
import { useReading } from './useOpenChat';

/** The line to the server, which is back some time after the device is online. */
const line = vi.hoisted(() => ({ isUp: false, tell: (_isUp: boolean) => {} }));
vi.mock('@/services/firebase/database', async (original) => ({
  ...(await original()),
  isConnected: async () => line.isUp,
  listenToConnection(listener: typeof line.tell) {
    line.tell = listener;
    listener(line.isUp);
    return () => {};
  },
}));
const written = vi.hoisted(() => vi.fn<(path: string) => void>());
vi.mock('@/services/server/transact', () => ({
  transact: (work: (transaction: object) => Promise<void>) =>
    work({ update: ({ path }: { path: string }) => written(path) }),
}));

test('a chat that is opened before the line is back counts as read once it is', async () => {
  const chat: Chat = { id: 'pair', users: ['ann', 'zoe'] };
  const message: ChatMessage = { id: 'm', chatId: 'pair', senderId: 'zoe', createdAt: 1, messageType: 'text' };
  const data = { type: 'chat_message_received', chatId: 'pair' } as const;
  const notice = { id: 'n', company: 'c', title: '', body: '', timestamp: 1, userIds: ['ann'], unreadUsers: {}, data };
  const store = createStore(seenBy('ann', {}, { notifications: { ...initial.notifications, unread: [notice] } }));
  const messages = [message];
  renderHook(() => useReading(chat, messages), {
    wrapper: ({ children }) => <Provider store={store}>{children}</Provider>,
  });
  await act(async () => {});
  expect(written).not.toHaveBeenCalled();

  const setLine = (isUp: boolean) => act(async () => line.tell((line.isUp = isUp)));
  const expectMarks = () =>
    vi.waitFor(() =>
      expect(written.mock.calls.flat().sort()).toEqual(['Chats/c/Chat/pair/Messages/m', 'Notifications/n']),
    );
  // It breaks once more, under the marks.
  written.mockImplementation(() => {
    throw new Error('unavailable');
  });
  await setLine(true);
  await expectMarks();
  await setLine(false);
  written.mockReset();
  await setLine(true);
  await expectMarks();
});
