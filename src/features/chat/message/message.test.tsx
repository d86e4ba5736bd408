import { act, fireEvent, screen } from '@testing-library/react';
import { type ReactElement, useState } from 'react';
import { Provider } from 'react-redux';
import { onTestFinished, vi } from 'vitest';
import { renderInScreen } from '@/components/renderInScreen';
import { createStore } from '@/store/createStore';
import { initial, seenBy } from '@/store/selectors/seenBy';
import type { ShownMessage } from '../conversation/chatComponentProps';
import { ChatBubble } from './ChatBubble';
import { ChatMessagingOptionsModal } from './ChatMessagingOptionsModal';
import { messageOptions } from './messageOptions';

const own: ShownMessage = {
  id: 'm',
  chatId: 'pair',
  senderId: 'ann',
  createdAt: 1,
  messageType: 'text',
  messageData: 'Hi',
};
const chatHistoryData = [
  { id: 'pair', users: ['ann', 'zoe'] },
  { id: 'crew', users: ['ann', 'zoe', 'joe'] },
];
const chatMessaging = { ...initial.chatMessaging, chatHistoryData };
const store = createStore(seenBy('ann', {}, { chatMessaging }));
const actions = {
  handleSend: vi.fn(),
  onMessageLongPress: vi.fn(),
  onReaction: vi.fn(),
  onAddReaction: vi.fn(),
  handleUrlPress: vi.fn(),
  handlePhonePress: vi.fn(),
};
beforeEach(() => void vi.clearAllMocks());

const withStore = (view: ReactElement) => <Provider store={store}>{view}</Provider>;
const bubble = (change: Partial<ShownMessage>) => (
  <ChatBubble message={{ ...own, ...change }} activeUserId="ann" actions={actions} />
);
const show = (change: Partial<ShownMessage>) => renderInScreen(withStore(bubble(change)));

test.each<[string, Partial<ShownMessage>, string | undefined]>([
  ['on its way', { pending: true }, 'Pending'],
  ['that nobody has read', {}, 'Sent'],
  ['that the other one has read', { readBy: ['zoe'] }, 'Read by all'],
  ['that only somebody has read who left', { readBy: ['eve'] }, 'Sent'],
  ['that all have read but one who was laid off', { chatId: 'crew', readBy: ['zoe'] }, 'Read by all'],
  ['of a chat that is not listed', { chatId: 'gone', readBy: ['zoe'] }, 'Sent'],
  ['that the owner has not read', { chatId: 'team_chat', readBy: ['zoe'] }, 'Sent'],
  ['that all who still work here have read', { chatId: 'team_chat', readBy: ['zoe', 'olga'] }, 'Read by all'],
  ['of somebody else', { senderId: 'zoe' }, undefined],
  ['that failed', { pending: true, isFailed: true }, undefined],
])('the receipt of a message %s', (_name, change, receipt) => {
  show(change);
  expect(screen.queryByRole('img')?.getAttribute('aria-label')).toBe(receipt);
});

test('who was deleted for good is no longer waited for, once everybody else has arrived', () => {
  const chats = [{ id: 'pair', users: ['ann', 'zoe', 'eve'] }];
  const { company, employees, ...rest } = seenBy(
    'ann',
    {},
    { chatMessaging: { ...chatMessaging, chatHistoryData: chats } },
  );
  const receiptIn = (isLoading: boolean) => {
    const state = { ...rest, company: { ...company, loaded: true }, employees: { ...employees, isLoading } };
    const { unmount } = renderInScreen(<Provider store={createStore(state)}>{bubble({ readBy: ['zoe'] })}</Provider>);
    const label = screen.getByRole('img').getAttribute('aria-label');
    unmount();
    return label;
  };
  expect([receiptIn(true), receiptIn(false)]).toEqual(['Sent', 'Read by all']);
});

test('retry, links and reactions do their own work, and the rest of the row opens the options', () => {
  const reactions = { '👍': { createdAt: 2, userIds: ['ann'] }, '🔥': { createdAt: 1, userIds: ['zoe', 'olga'] } };
  show({ isFailed: true, messageData: 'See www.roof.test', reactions });
  const chips = screen.getAllByRole('button', { name: /👍|🔥/ });
  expect(chips.map((chip) => `${chip.textContent} ${chip.getAttribute('aria-pressed')}`)).toEqual([
    '🔥2 false',
    '👍1 true',
  ]);

  for (const text of ['Retry', 'www.roof.test', '🔥']) fireEvent.click(screen.getByText(text));
  expect(actions.handleSend.mock.calls).toMatchObject([[[{ id: 'm', createdAt: 1 }]]]);
  expect(actions.handleUrlPress.mock.calls).toEqual([['www.roof.test']]);
  expect(actions.onReaction.mock.calls).toMatchObject([['🔥', { id: 'm' }]]);
  expect(actions.onMessageLongPress).not.toHaveBeenCalled();
  fireEvent.click(screen.getByText(/See/));
  expect(actions.onMessageLongPress).toHaveBeenCalledTimes(1);
});

test('a bubble renders again for a new read mark, and not for a mere copy of its message', () => {
  // Only a render reads the sender's name.
  const readName = vi.fn(() => 'Ann');
  const user = {
    id: 'ann',
    get name() {
      return readName();
    },
  };
  const view = (readBy: string[]) =>
    withStore(<ChatBubble message={{ ...own, readBy }} user={user} activeUserId="ann" actions={actions} />);
  const { rerender } = renderInScreen(view([]));
  readName.mockClear();
  rerender(view([]));
  expect(readName).not.toHaveBeenCalled();
  rerender(view(['zoe']));
  screen.getByLabelText('Read by all');
});

test('a message of today is of another day once midnight has passed', () => {
  vi.useFakeTimers({ now: new Date(2026, 2, 4, 23, 58) });
  onTestFinished(() => void vi.useRealTimers());
  show({ createdAt: new Date(2026, 2, 4, 6, 40).getTime() });
  screen.getByText('6:40 am');
  act(() => void vi.advanceTimersByTime(3 * 60_000));
  screen.getByText('03/04/2026');
});

test.each<[string, Partial<ShownMessage>, string[]]>([
  ["somebody else's text", { senderId: 'zoe', reactions: {} }, ['listReactions', 'announcement', 'copy']],
  ['an own text', {}, ['announcement', 'edit', 'copy', 'delete']],
  ['an own announced picture', { messageType: 'image', isAnnouncement: true }, ['unPin', 'delete']],
])('the options of %s', (_name, change, options) => {
  expect(messageOptions({ ...own, ...change }, 'ann').map(({ value }) => value)).toEqual(options);
});

test.each([
  ['No', []],
  ['Yes', [[own, 'delete']]],
])('a deletion answered with %s', async (answer, reported) => {
  const onOption = vi.fn();
  function Screen() {
    const [visible, setVisible] = useState(true);
    return (
      <ChatMessagingOptionsModal
        visible={visible}
        selectedMessage={own}
        activeUser={{ id: 'ann' }}
        onRequestClose={() => setVisible(false)}
        onMessagingOptionPressed={onOption}
        onReaction={actions.onReaction}
      />
    );
  }
  renderInScreen(withStore(<Screen />));
  fireEvent.click(await screen.findByText('Delete Message'));
  fireEvent.click(await screen.findByText(answer));
  expect(onOption.mock.calls).toEqual(reported);
});
