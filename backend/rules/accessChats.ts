import { commit, get, greeting, list, type Row } from './accessFixture';

const chat = 'Chats/boss/Chat';
const hi = `${chat}/pair/Messages/hi`;
const copy = 'Announcements/boss/Chat/pair/Messages/hi';
const pinned = `${chat}/pair/Messages/pinned`;
const pinnedCopy = 'Announcements/boss/Chat/pair/Messages/pinned';
const onBoth = (fields: Record<string, string | boolean | string[] | null>) =>
  commit({ [pinned]: fields, [pinnedCopy]: fields });

const lastMessage = { senderId: '{me}', createdAt: 5, messageType: 'text', messageData: 'Hello' };
const message = (chatId: string, more = {}) => ({ id: 'm', chatId, ...lastMessage, ...more });
const send = (more: object) => commit({ [`${chat}/pair/Messages/m`]: message('pair', more) });
const long = 'x'.repeat(60_000);
const picture = { type: 'image', uri: 'https://clock.test/o', width: 4, height: 3 };
const recording = {
  type: 'audio',
  uri: 'https://clock.test/o',
  duration: '00:05',
  metering: '-9.-8',
  name: 'r',
  ext: 'm4a',
};
const react = (fire: string[], more = {}) =>
  commit({ [hi]: { reactions: { fire: { createdAt: 2, userIds: fire }, ...more } } });
const announced = { isAnnouncement: true, announcementCreated: 1, createdBy: '{me}' };
const ofTask = (instructionId: string) => ({
  users: ['{me}'],
  type: 'task_chat',
  metadata: { instructionType: 'job', instructionId },
});
const join = (users: string[], more = {}) =>
  commit({ [`${chat}/task`]: { users, lastMessage, ...more }, [`${chat}/task/Messages/m`]: message('task') });

export const chats: Row[] = [
  ['read own chats', 'ERAWBD', list(chat, ['users', 'ARRAY_CONTAINS', '{me}'])],
  ['read the chat of E and R', 'ERD', get(`${chat}/pair`)],
  ['read its messages', 'ERD', list(`${chat}/pair/Messages`)],
  ['read messages of a chat not yet stored', 'ERAWBD', list(`${chat}/new/Messages`)],
  [
    'begin a chat',
    'ERAWB',
    commit({
      [`${chat}/chat-1`]: { users: ['{me}', 'x'], lastMessage },
      [`${chat}/chat-1/Messages/m`]: message('chat-1'),
    }),
  ],
  ['begin it under the id of a task', '', commit({ [`${chat}/sweep`]: { users: ['{me}'] } })],
  ['begin the chat of a task', 'ERAWB', commit({ [`${chat}/sweep`]: ofTask('sweep') })],
  ['begin it for another task', '', commit({ [`${chat}/sweep`]: ofTask('lock') })],
  ['begin it under the id of a chat', '', commit({ [`${chat}/chat-1`]: ofTask('chat-1') })],
  ['delete the chat of E and R, with its messages left to all', '', commit({ [`${chat}/pair`]: null })],
  ['leave it to the server to delete', 'ER', commit({ [`${chat}/pair`]: { users: [] } })],
  ['begin a chat under the id of the team chat', '', commit({ [`${chat}/team_chat`]: { users: ['{me}'] } })],
  [
    'rename the chat of E and R, and add somebody',
    'ER',
    commit({ [`${chat}/pair`]: { name: 'Crew', users: ['employee', 'rights', 'x'] } }),
  ],
  ['name it by a number', '', commit({ [`${chat}/pair`]: { name: 5 } })],
  [
    'open it to all as a task chat',
    '',
    commit({ [`${chat}/pair`]: { type: 'task_chat', metadata: { instructionType: 'job' } } }),
  ],
  [
    'show a last message of another',
    '',
    commit({ [`${chat}/pair`]: { lastMessage: { ...lastMessage, senderId: 'x' } } }),
  ],

  ['read a task chat of others', 'ERAWBD', get(`${chat}/task`)],
  ['join it with a message', 'ERAWB', join(['wages', 'boss', '{me}'])],
  ['join it and drop its people', 'WB', join(['{me}'])],
  ['join it and close it to others', '', join(['wages', 'boss', '{me}'], { type: null })],

  ['send a picture', 'ER', send({ messageType: 'image', messageData: null, messageMedia: [picture] })],
  ['send five pictures', 'ER', send({ messageType: 'image', messageMedia: Array.from({ length: 5 }, () => picture) })],
  ['send a recording', 'ER', send({ messageType: 'audio', messageMedia: [recording] })],
  ['send a number for a picture', '', send({ messageType: 'image', messageMedia: [picture, 5] })],
  ['send an address without end', '', send({ messageType: 'image', messageMedia: [{ ...picture, uri: long }] })],
  ['hide a text in a picture', '', send({ messageType: 'image', messageMedia: [{ ...picture, other: long }] })],
  ['send a message to a name without end', '', send({ users: [long] })],
  ['send a record for a text', '', send({ messageData: { a: 1 } })],
  ['send a message that stays the newest', '', send({ createdAt: 9e15 })],
  ['send a message with the reactions of another', '', send({ reactions: greeting.reactions })],
  ['write in the name of another', '', send({ senderId: 'x' })],
  ['edit a message of R', 'R', commit({ [hi]: { messageData: 'New', isEdited: true } })],
  ['move it in time', '', commit({ [hi]: { createdAt: 9 } })],
  ['mark it read', 'ER', commit({ [hi]: { readBy: ['x', '{me}'] } })],
  ['mark it read for another', '', commit({ [hi]: { readBy: ['x', 'y'] } })],
  ['join a reaction to it', 'ER', react(['x', '{me}'])],
  ['add a reaction', 'ER', react(['x'], { joy: { createdAt: 3, userIds: ['{me}'] } })],
  ['react in the name of another', '', react(['x', 'y'])],
  ['react with a text without end', '', react(['x'], { [long]: { createdAt: 3, userIds: ['{me}'] } })],
  [
    'react as E has done already',
    'R',
    commit({ [pinned]: { reactions: { fire: { createdAt: 2, userIds: ['employee', '{me}'] } } } }),
  ],
  ['repeat the reaction of another', '', react(['x'], { joy: greeting.reactions.fire })],
  ['take the reaction of another away', '', commit({ [hi]: { reactions: null } })],

  ['read the team chat', 'ERAWBD', list('Bulletin/boss/Messages')],
  [
    'write in the team chat',
    'ERAWB',
    commit({ 'Bulletin/boss': { users: [], lastMessage }, 'Bulletin/boss/Messages/m': message('team_chat') }),
  ],
  ['make a task chat of the team chat', '', commit({ 'Bulletin/boss': { type: 'task_chat' } })],
  ['give the team chat members', '', commit({ 'Bulletin/boss': { users: ['x'] } })],

  ['read announcements of E and R', 'ERD', list('Announcements/boss/Chat/pair/Messages')],
  ['announce a message of R', 'ER', commit({ [hi]: announced, [copy]: { ...greeting, ...announced } })],
  ['announce it without a copy', '', commit({ [hi]: announced })],
  [
    'announce it as read by others',
    '',
    commit({ [hi]: announced, [copy]: { ...greeting, ...announced, readBy: ['x', 'y'] } }),
  ],
  ['list what is not announced', '', commit({ [copy]: greeting })],
  ['announce it in the name of another', '', commit({ [hi]: { ...announced, createdBy: 'x' } })],
  [
    'announce what R never wrote',
    '',
    commit({ [hi]: announced, [copy]: { ...greeting, ...announced, messageData: 'I quit' } }),
  ],
  [
    'announce it with other reactions',
    '',
    commit({ [hi]: announced, [copy]: { ...greeting, ...announced, reactions: 5 } }),
  ],
  ['take the reaction of E off an announcement', 'E', onBoth({ reactions: null })],
  ['mark an announcement read', 'ER', onBoth({ readBy: ['x', '{me}'] })],
  ['edit an announcement of R', 'R', onBoth({ messageData: 'New', isEdited: true })],
  ['edit the copy alone', '', commit({ [pinnedCopy]: { messageData: 'I quit' } })],
  ['end an announcement', 'ER', commit({ [pinned]: { isAnnouncement: false }, [pinnedCopy]: null })],
  ['delete the copy alone', '', commit({ [pinnedCopy]: null })],
  ['delete an announced message of R', 'R', commit({ [pinned]: null, [pinnedCopy]: null })],
  ['announce what is no message', '', commit({ 'Announcements/boss/Chat/team_chat/Messages/m': message('team_chat') })],
];
