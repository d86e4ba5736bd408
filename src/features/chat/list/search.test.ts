import type { Chat } from '@/domain/records/chat';
import { findDirectChat, searchChats } from './search';

const users = [
  { id: 'joe', name: 'Joe Sales' },
  { id: 'eve', name: 'Eve' },
];
const chats: Chat[] = [
  { id: 'task', users: ['ann', 'joe'], type: 'task_chat' },
  { id: 'named', users: ['ann', 'joe', 'eve'], name: 'Sales' },
  { id: 'direct', users: ['ann', 'joe'] },
];

test.each([
  ['', ['task', 'named', 'direct']],
  ['sales', ['task', 'direct']],
  ['Sal', ['task', 'named', 'direct']],
  ['eve', []],
])('the search for "%s" finds %j', (query, ids) => {
  expect(searchChats(chats, users, query).map(({ id }) => id)).toEqual(ids);
});

test('neither the chat of a task nor a group is taken for the direct chat', () => {
  expect(findDirectChat(chats, 'joe')?.id).toBe('direct');
  expect(findDirectChat(chats, 'eve')).toBeUndefined();
});
