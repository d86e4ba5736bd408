import { screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { renderInScreen } from '@/components/renderInScreen';
import type { Chat } from '@/domain/records/chat';
import { createStore } from '@/store/createStore';
import { seenBy } from '@/store/selectors/seenBy';
import { ConversationHeader } from './ConversationHeader';

test.each<[string, Partial<Chat>, boolean]>([
  ['a group', { users: ['ann', 'zoe', 'joe'] }, true],
  ['a named group that lost its third', { name: 'Roofers' }, true],
  ['two people', {}, false],
])('whether the title of %s leads to its members', (_, fields, leads) => {
  const chat = { id: 'chat', users: ['ann', 'zoe'], ...fields };
  const press = () => {};
  renderInScreen(
    <Provider store={createStore(seenBy('ann'))}>
      <ConversationHeader chat={chat} onPress={press} onUsersPress={press} onAnnouncementPress={press} />
    </Provider>,
  );
  expect(screen.getByRole('heading').querySelector('[role=button]') !== null).toBe(leads);
});
