import { FirebaseError } from 'firebase/app';
import { type Auth, signInWithEmailAndPassword } from 'firebase/auth';
import { goOffline, goOnline } from 'firebase/database';
import { runTransaction } from 'firebase/firestore';
import { uploadBytesResumable } from 'firebase/storage';
import { onTestFinished, vi } from 'vitest';
import { DAY_MS, MINUTE_MS } from '@/domain/dates/dates';
import type { Chat, ChatMessage } from '@/domain/records/chat';
import { deAuth } from '@/features/account';
import { getJob } from '@/features/jobs';
import { listenToUnreadNotifications } from '@/features/notifications';
import { enterOwnCompany, joinCompanyOf, soon } from '@/features/testCompany';
import { authentication } from '@/services/firebase/auth';
import { database, isConnected } from '@/services/firebase/database';
import { firestore } from '@/services/firebase/firestore';
import { serverTime, setServerOffset } from '@/services/firebase/serverTime';
import { setServer } from '@/services/server/serverUrl';
import { lockWritesWhile } from '@/services/server/writeLock';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { startTestServer } from '../../../backend/functions/shared/testServer';
import { getChats, listenToChat } from './listeners/chats';
import { createMessageFeed, showSentMessage } from './listeners/messageFeed';
import { createMessage, mergeMessages } from './messages';
import { keepMessage, readKeptMessages } from './offline/keptMessages';
import { addAnnouncement, deleteAnnouncement, deleteMessage, editMessage, toggleReaction } from './operations/changes';
import { deleteChat, getChat, updateChat } from './operations/chats';
import { clearUnreadChats, markMessagesRead } from './operations/reading';
import { addMessage, resumePendingMessages, syncPendingMessages } from './operations/sending';
import { loadTaskChat } from './operations/taskChat';

// All do their real work, unless a test lets something happen on the way.
vi.mock('firebase/firestore', async (load) => {
  const sdk = await load<typeof import('firebase/firestore')>();
  return { ...sdk, runTransaction: vi.fn(sdk.runTransaction) };
});
vi.mock('firebase/storage', async (load) => {
  const storage = await load<typeof import('firebase/storage')>();
  return { ...storage, uploadBytesResumable: vi.fn(storage.uploadBytesResumable) };
});
vi.mock('@/features/jobs', async (load) => {
  const jobs = await load<typeof import('@/features/jobs')>();
  return { ...jobs, getJob: vi.fn(jobs.getJob) };
});
const device = vi.hoisted(() => new Map<string, string>());
vi.mock('@react-native-async-storage/async-storage', () => ({
  default: {
    getAllKeys: async () => [...device.keys()],
    getItem: async (key: string) => device.get(key) ?? null,
    setItem: async (key: string, value: string) => void device.set(key, value),
    removeItem: async (key: string) => void device.delete(key),
  },
}));
const sdk = await vi.importActual<typeof import('firebase/firestore')>('firebase/firestore');

const server = await startTestServer();
afterAll(server.stop);
setServer(server);
const admin = await import('../../../backend/functions/shared/firebase');

// Ann is an employee of Bob's, and has a company of her own.
const store = createStore();
const { dispatch, getState } = store;
const ownCompany = await enterOwnCompany(store);
const company = await joinCompanyOf(await server.connect());
const [ann, bob, pin] = [ownCompany.owner, company.owner, company.pin];
await server.idle();
beforeEach(() => void dispatch({ type: ActionTypes.CHANGE_COMPANY, company }));

const team: Chat = { id: 'team_chat', users: [] };
const direct = (name: string): Chat => ({ id: `chat-${name}`, users: [bob, ann] });
const text = (chat: Chat, messageData: string, sender = ann) =>
  createMessage(chat, sender, { messageType: 'text', messageData });
const pending = ({ id }: Chat) => getState().chatMessaging.pendingMessages.get(id, []);

const chatDoc = ({ id }: Pick<Chat, 'id'>) =>
  admin.firestore.doc(id === team.id ? `Bulletin/${pin}` : `Chats/${pin}/Chat/${id}`);
const messageDoc = ({ id, chatId }: ChatMessage) => chatDoc({ id: chatId }).collection('Messages').doc(id);
const storedChat = async (chat: Chat) => (await chatDoc(chat).get()).data();
const stored = async (message: ChatMessage) => (await messageDoc(message).get()).data();
const copyOf = async ({ id, chatId }: ChatMessage) =>
  (await admin.firestore.doc(`Announcements/${pin}/Chat/${chatId}/Messages/${id}`).get()).data();
const textsIn = async (chat: Chat) =>
  (await chatDoc(chat).collection('Messages').orderBy('createdAt').get()).docs.map((row) => row.get('messageData'));

/** Answers with the message as it is stored. */
async function sent(chat: Chat, words = 'Hello'): Promise<ChatMessage> {
  const message = text(chat, words);
  expect(await dispatch(addMessage(message, chat))).toBe('sent');
  return { ...message, createdAt: (await stored(message))?.createdAt };
}

async function offline(during: () => Promise<void>): Promise<void> {
  goOffline(database());
  await during().finally(() => goOnline(database()));
  await soon(async () => expect(await isConnected()).toBe(true));
}

/** The next transaction is stored, and its answer never comes. */
function loseAnswer(meanwhile: () => Promise<unknown>): void {
  vi.mocked(runTransaction).mockImplementationOnce(async (...call) => {
    await sdk.runTransaction(...call);
    await meanwhile();
    throw new FirebaseError('unavailable', 'The connection broke');
  });
}

test('a message that is written before the sign-in is restored goes out', async () => {
  const auth: { -readonly [Key in keyof Auth]: Auth[Key] } = authentication();
  const { currentUser } = auth;
  const restore = vi
    .spyOn(auth, 'authStateReady')
    .mockImplementation(async () => void (auth.currentUser = currentUser));
  onTestFinished(() => restore.mockRestore());
  auth.currentUser = null;
  const chat = direct('early');
  expect(await dispatch(addMessage(text(chat, 'Hello'), chat))).toBe('sent');
});

test('the first message stores its chat, and later ones undo nothing that others have changed', async () => {
  const chat: Chat = { ...direct('group'), users: [bob, 'eve', ann] };
  const first = await sent(chat);
  expect(await stored(first)).toEqual(first);
  expect(await storedChat(chat)).toMatchObject({ users: chat.users, messageCount: 1, createdAt: first.createdAt });

  await chatDoc(chat).update({ name: 'Roof', users: [bob, ann] });
  const listed = { ...chat, lastMessage: { ...first, messageData: 'Hello' } };
  const second = await sent(listed, 'Again');
  const after = await storedChat(chat);
  expect(after).toMatchObject({ name: 'Roof', users: [bob, ann], messageCount: 2, updatedAt: second.createdAt });
  expect(after?.lastMessage.messageData).toBe('Again');

  await dispatch(deleteChat(chat));
  await server.idle();
  await sent(listed, 'Anew');
  expect(await storedChat(chat)).toMatchObject({ users: chat.users, messageCount: 1 });
});

test('nobody else reads a private chat while it is being deleted', async () => {
  const eve = await server.connect();
  await admin.database.ref(`CompaniesUsers/${pin}/${eve.uid}`).set({ id: eve.uid, name: 'Eve' });
  const chat = direct('secret');
  const message = await sent(chat);
  // Enough to take a while.
  const more = Array.from({ length: 400 }, (_, index) => ({ ...message, id: `m${index}` }));
  await Promise.all(more.map((copy) => messageDoc(copy).set(copy)));
  await server.idle();
  const read = () =>
    sdk.getDocs(sdk.collection(eve.firestore, messageDoc(message).parent.path)).then(
      ({ size }) => size,
      () => 'refused',
    );
  expect(await read()).toBe('refused');
  await dispatch(deleteChat(chat));
  const answers = new Set<unknown>();
  const isGone = async () => {
    answers.add(await read());
    expect(await storedChat(chat)).toBeUndefined();
  };
  await vi.waitFor(isGone, { timeout: 40_000, interval: 50 });
  await server.idle();
  answers.add(await read());
  expect(['refused', 0]).toEqual(expect.arrayContaining([...answers]));
});

test('a message written long before it goes out becomes the newest of its chat', async () => {
  const chat = direct('late');
  const answer = await sent(chat, 'Answer');
  const late = { ...text(chat, 'Late'), createdAt: 5 };
  expect(mergeMessages([answer], [{ ...late, pending: true }])).toMatchObject([{ id: late.id }, answer]);
  await dispatch(addMessage(late, chat));
  expect(await textsIn(chat)).toEqual(['Answer', 'Late']);
  expect((await storedChat(chat))?.lastMessage.messageData).toBe('Late');
});

test('a question from a phone whose clock is a day ahead comes before its answer', async () => {
  const chat = direct('ahead');
  // Once it is connected, the server tells it how far off its clock is.
  expect(await isConnected()).toBe(true);
  setServerOffset(-DAY_MS);
  onTestFinished(() => setServerOffset(0));
  await sent(chat, 'Question');
  const answer = { ...text(chat, 'Answer', bob), createdAt: serverTime() + MINUTE_MS };
  await messageDoc(answer).set(answer);
  expect(await textsIn(chat)).toEqual(['Question', 'Answer']);
});

test('a team message has no members, and its chat only a last message', async () => {
  const message = await sent(team);
  expect(await stored(message)).not.toHaveProperty('users');
  expect(await storedChat(team)).toEqual({ ...team, lastMessage: expect.objectContaining({ senderId: ann }) });
});

test('a message whose answer is lost arrives once, although it was read meanwhile', async () => {
  const chat = direct('lost');
  const message = text(chat, 'Once');
  loseAnswer(() => messageDoc(message).update({ readBy: [bob] }));
  expect(await dispatch(addMessage(message, chat))).toBe('sent');
  expect(await stored(message)).toEqual({ ...message, createdAt: expect.any(Number), readBy: [bob] });
  expect(await storedChat(chat)).toMatchObject({ messageCount: 1 });
  expect(pending(chat)).toEqual([]);
});

test.each([
  ['deleted', (message: ChatMessage, chat: Chat) => deleteMessage(message, chat), []],
  ['edited', (message: ChatMessage, chat: Chat) => editMessage({ ...message, messageData: 'Right' }, chat), ['Right']],
])('a message that is %s before its answer has come ends up so on the server', async (id, change, texts) => {
  const chat = direct(id);
  const message = text(chat, 'Wrong');
  loseAnswer(() => dispatch(change(message, chat)));
  await dispatch(addMessage(message, chat));
  expect(await textsIn(chat)).toEqual(texts);
  expect(pending(chat)).toEqual([]);
});

test('offline, messages wait, can be edited and deleted, and go to their own company later', async () => {
  const chat = direct('waiting');
  const [kept, edited, deleted] = [text(chat, 'One'), text(chat, 'Tow'), text(chat, 'Three')];
  edited.createdAt += 1;
  let outcomes: Promise<string[]> | undefined;
  await offline(async () => {
    outcomes = Promise.all([kept, edited, deleted].map((message) => dispatch(addMessage(message, chat))));
    await dispatch(editMessage({ ...edited, messageData: 'Two' }, chat));
    await dispatch(deleteMessage(deleted, chat));
    await dispatch(syncPendingMessages(chat.id, pending(chat)));
    expect(pending(chat)).toEqual([
      { ...edited, messageData: 'Two', isEdited: true, pending: true },
      { ...kept, pending: true },
    ]);
    dispatch({ type: ActionTypes.CHANGE_COMPANY, company: ownCompany });
    expect((await readKeptMessages()).map(({ message }) => message.messageData)).toEqual(['One', 'Two']);
  });
  expect(await outcomes).toEqual(['sent', 'sent', 'dropped']);
  expect(await textsIn(chat)).toEqual(['One', 'Two']);
  expect(getState().chatMessaging.chatHistoryData).toEqual([]);
  expect(await readKeptMessages()).toEqual([]);
});

test('after a restart in another company messages go out, and one that is refused fails in its own', async () => {
  const [chat, closed] = [direct('away'), direct('closed')];
  await chatDoc(closed).set({ ...closed, users: [bob] });
  await keepMessage({ pin, chat, account: ann, message: text(chat, 'Mine') });
  await keepMessage({ pin, chat, account: bob, message: text(chat, 'Left by somebody else') });
  await keepMessage({ pin, chat: closed, account: ann, message: text(closed, 'Refused') });
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company: ownCompany });
  await dispatch(resumePendingMessages());
  expect(await textsIn(chat)).toEqual(['Mine']);

  for (const next of [company, ownCompany, company]) {
    dispatch({ type: ActionTypes.CHANGE_COMPANY, company: next });
    await dispatch(resumePendingMessages());
    expect(pending(closed)).toMatchObject(next === company ? [{ messageData: 'Refused', isFailed: true }] : []);
  }
  for (const message of pending(closed)) await dispatch(deleteMessage(message, closed));
  expect((await readKeptMessages()).map(({ account }) => account)).toEqual([bob]);
});

test('what is not sent by a sign-out waits for the next sign-in of the same person', async () => {
  const chat = direct('shared-phone');
  const message = text(chat, 'Back tomorrow');
  let outcome: Promise<string> | undefined;
  await offline(async () => {
    outcome = dispatch(addMessage(message, chat));
    await deAuth();
    expect(await outcome).toBe('dropped');
  });
  await signInWithEmailAndPassword(authentication(), 'ann@people.test', 'correct horse');
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company });
  await dispatch(resumePendingMessages());
  expect(await textsIn(chat)).toEqual(['Back tomorrow']);
});

const photo = (chat: Chat, words?: { messageData: string }) => {
  const uri = URL.createObjectURL(new Blob(['roof'], { type: 'image/png' }));
  const file = { type: 'image', uri, width: 1, height: 1, local: true } as const;
  return createMessage(chat, ann, { messageType: 'image', messageMedia: [file], ...words });
};

test('photos keep their place before the comments that overtake their uploads', async () => {
  const chat = direct('photos');
  const { uploadBytesResumable: upload } = await vi.importActual<typeof import('firebase/storage')>('firebase/storage');
  let goOn = () => {};
  const commented = new Promise<void>((resolve) => (goOn = resolve));
  const holdBack = (...[place, data, metadata]: Parameters<typeof upload>) => {
    const task = upload(place, data, metadata);
    task.pause();
    void commented.then(() => task.resume());
    return task;
  };
  vi.mocked(uploadBytesResumable).mockImplementation(holdBack);
  const photos = ['East', 'West'].map((name) => dispatch(addMessage(photo(chat, { messageData: name }), chat)));
  await dispatch(addMessage(text(chat, 'Both leak'), chat));
  goOn();
  await Promise.all(photos);
  vi.mocked(uploadBytesResumable).mockReset();
  expect((await storedChat(chat))?.lastMessage.messageData).toBe('Both leak');
  await dispatch(addMessage(text(chat, 'Next'), chat));
  expect(await textsIn(chat)).toEqual(['East', 'West', 'Both leak', 'Next']);
});

test('a sign-out during an upload leaves the message to the next sign-in', async () => {
  const chat = direct('photo-at-closing-time');
  const message = photo(chat);
  vi.mocked(uploadBytesResumable).mockImplementationOnce(() => {
    const refusal = new FirebaseError('storage/unauthenticated', 'Nobody is signed in');
    return deAuth().then(() => Promise.reject(refusal)) as never;
  });
  const outcome = await dispatch(addMessage(message, chat));
  await signInWithEmailAndPassword(authentication(), 'ann@people.test', 'correct horse');
  expect(outcome).toBe('dropped');
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company });
  await dispatch(resumePendingMessages());
  expect((await stored(message))?.messageMedia).toMatchObject([{ storagePath: expect.any(String) }]);
});

test('after a restart waiting messages go out, and failed ones are looked up and left to their sender', async () => {
  const chat = direct('restart');
  const arrived = await sent(chat, 'Arrived');
  const [waiting, failed] = [text(chat, 'Waiting'), { ...text(chat, 'Failed'), createdAt: 1 }];
  await keepMessage({ pin, chat, account: ann, message: waiting });
  for (const message of [
    { ...arrived, isFailed: true },
    { ...failed, isFailed: true },
  ]) {
    dispatch({ type: ActionTypes.ADD_MESSAGE_REQUEST, message: { ...message, pending: true } });
  }
  await dispatch(resumePendingMessages());
  await dispatch(syncPendingMessages(chat.id, pending(chat)));
  expect(await textsIn(chat)).toEqual(['Arrived', 'Waiting']);
  expect(pending(chat)).toEqual([{ ...failed, pending: true, isFailed: true }]);
  for (const change of [toggleReaction('👍', failed, chat), addAnnouncement(failed, chat)]) {
    await expect(dispatch(change)).rejects.toThrow('not-sent');
  }

  await Promise.all(pending(chat).map((message) => dispatch(addMessage(message, chat))));
  expect(await stored(failed)).toEqual({ ...failed, createdAt: expect.any(Number) });
});

test('a message fails and stays when its sender was removed, or its file cannot be read', async () => {
  const chat = direct('removed');
  await chatDoc(chat).set({ ...chat, users: [bob] });
  const file = { type: 'image', uri: 'blob:gone', width: 1, height: 1, local: true } as const;
  const picture = createMessage(chat, ann, { messageType: 'image', messageMedia: [file] });
  expect(await dispatch(addMessage(text(chat, 'Hello?'), chat))).toBe('closed');
  expect(await dispatch(addMessage(picture, chat))).toBe('closed');
  expect(await dispatch(addMessage({ ...picture, id: 'other', chatId: 'chat-new' }, direct('new')))).toBe(
    'uploadFailed',
  );
  expect(pending(chat)).toMatchObject([{ isFailed: true, messageMedia: [file] }, { isFailed: true }]);

  await expect(dispatch(updateChat(chat, { name: 'Mine' }))).rejects.toThrow('permission');
});

test.each([
  ['image/png', { type: 'image', width: 1, height: 1 }, /^ChatMedia/],
  ['audio/mp4', { type: 'audio', duration: '00:07', metering: '-28', name: 'f00d', ext: 'm4a' }, /^recordings/],
] as const)('files of %s whose upload loses the line go out by themselves', async (type, details, folder) => {
  const chat = direct(details.type);
  const file = { ...details, uri: URL.createObjectURL(new Blob(['roof'], { type })), local: true };
  vi.mocked(uploadBytesResumable).mockImplementationOnce(() => {
    throw new FirebaseError('storage/retry-limit-exceeded', 'The line is gone');
  });
  const message = createMessage(chat, ann, { messageType: file.type, messageMedia: [file, file] });
  expect(await dispatch(addMessage(message, chat))).toBe('sent');
  const isStored = { ...details, storagePath: expect.stringMatching(folder) };
  expect((await stored(message))?.messageMedia).toMatchObject([isStored, isStored]);
});

test('a new group can be named while its first message is on its way', async () => {
  const chat = direct('named');
  const message = text(chat, 'Hello');
  await Promise.all([dispatch(addMessage(message, chat)), dispatch(updateChat(chat, { name: 'Roofers' }))]);
  expect(await storedChat(chat)).toMatchObject({
    name: 'Roofers',
    messageCount: 1,
    lastMessage: { messageData: 'Hello' },
  });
});

test('who is taken out of a group stays out, also before its first message and after its last', async () => {
  const chat: Chat = { ...direct('corrected'), users: [bob, 'eve', 'zoe', ann] };
  await dispatch(updateChat(chat, { users: [bob, 'zoe', ann] }));
  await dispatch(updateChat({ ...chat, users: [bob, 'zoe', ann] }, { users: [bob, ann] }));
  expect((await storedChat(chat))?.users).toEqual([bob, ann]);

  await chatDoc(chat).update({ users: chat.users });
  await dispatch(deleteMessage(await sent(chat), chat));
  await server.idle();
  const emptied = (await storedChat(chat)) as Chat;
  expect(emptied.lastMessage).toBeNull();
  await dispatch(updateChat(emptied, { users: [bob, ann] }));
  expect((await storedChat(chat))?.users).toEqual([bob, ann]);
});

test.each([direct('changes'), team])('changes from an old copy in $id keep what others did', async (chat) => {
  const old = await sent(chat);
  const bobs = { '🔥': { createdAt: 1, userIds: [bob] } };
  await messageDoc(old).update({ readBy: [bob], reactions: bobs });
  await dispatch(addAnnouncement(old, chat));
  await dispatch(editMessage({ ...old, messageData: 'Edited' }, chat));
  await dispatch(toggleReaction('🔥', old, chat));
  const reactions = { '🔥': { createdAt: 1, userIds: [bob, ann] } };
  const expected = { messageData: 'Edited', isEdited: true, readBy: [bob], reactions, createdBy: ann };
  expect(await stored(old)).toMatchObject({ ...expected, isAnnouncement: true });
  expect(await copyOf(old)).toEqual(await stored(old));

  await dispatch(deleteAnnouncement(old));
  expect(await stored(old)).toEqual({ ...old, ...expected, users: chat.users });
  expect(await copyOf(old)).toBeUndefined();

  await dispatch(addAnnouncement(old, chat));
  await dispatch(deleteMessage(old, chat));
  expect([await stored(old), await copyOf(old)]).toEqual([undefined, undefined]);
});

test('a reaction that another one overtakes is made anew, and the last one leaves null', async () => {
  const chat = direct('reactions');
  const message = await sent(chat);
  const bobs = { '🔥': { createdAt: 1, userIds: [bob] } };
  vi.mocked(runTransaction).mockImplementationOnce((firestore, work, options) =>
    sdk.runTransaction(
      firestore,
      (transaction) => work(transaction).finally(() => messageDoc(message).update({ reactions: bobs })),
      options,
    ),
  );
  await dispatch(toggleReaction('👍', message, chat));
  const reactions = (await stored(message))?.reactions;
  expect(reactions).toMatchObject({ ...bobs, '👍': { userIds: [ann] } });

  await messageDoc(message).update({ reactions: { '👍': reactions['👍'] } });
  await dispatch(toggleReaction('👍', { ...message, reactions }, chat));
  expect((await stored(message))?.reactions).toBeNull();
});

test('reading marks messages and their announcements, and clears more notices than a batch takes', async () => {
  const chat = direct('reading');
  const message = text(chat, 'Read me', bob);
  await chatDoc(chat).set(chat);
  await messageDoc(message).set(message);
  await dispatch(addAnnouncement(message, chat));
  await dispatch(markMessagesRead(chat, [{ ...message, isAnnouncement: true }]));
  expect([await stored(message), await copyOf(message)]).toMatchObject([{ readBy: [ann] }, { readBy: [ann] }]);

  const data = { type: 'chat_message_received', chatId: 'busy' };
  const notice = { company: pin, timestamp: 1, userIds: [ann], unreadUsers: { [ann]: true }, data };
  const ids = Array.from({ length: 501 }, (_, index) => `busy-${index}`);
  await Promise.all(ids.map((id) => admin.firestore.doc(`Notifications/${id}`).set({ ...notice, id })));
  const unread = () =>
    getState()
      .notifications.unread.map((other) => other.data.chatId)
      .filter((id) => id === chat.id || id === 'busy');
  const stop = dispatch(listenToUnreadNotifications());
  await soon(() => expect(unread()).toHaveLength(502));
  await dispatch(clearUnreadChats('busy'));
  await soon(() => expect(unread()).toEqual([chat.id]));
  stop();
});

test('what is read while a mark is on its way is marked at one go', async () => {
  const chat = direct('lively');
  await chatDoc(chat).set(chat);
  const messages = Array.from({ length: 6 }, (_, index) => text(chat, `${index}`, bob));
  await Promise.all(messages.map((message) => messageDoc(message).set(message)));
  vi.mocked(runTransaction).mockClear();
  const marks: Promise<void>[] = [];
  for (const message of messages) {
    marks.push(dispatch(markMessagesRead(chat, [message])));
    await new Promise(setImmediate);
  }
  await Promise.all(marks);
  expect(vi.mocked(runTransaction).mock.calls.length).toBeLessThan(4);
  expect(await Promise.all(messages.map(stored))).toMatchObject(messages.map(() => ({ readBy: [ann] })));
});

test("a task chat reaches the job's people without the route naming them, and gains only who writes", async () => {
  const notes = [{ id: 'nails', text: 'Nails' }];
  await admin.database.ref(`Jobs/${pin}/roof`).set({ id: 'roof', name: 'Roof', notes, accessList: ['eve'] });
  const route = { chatId: 'nails', instructionType: 'job', jobId: 'roof' } as const;
  const { chat } = await dispatch(loadTaskChat(route));
  expect(chat.users).toEqual(['eve', ann, bob]);

  // Bob answers first, while Ann still holds the chat as she built it.
  await chatDoc(chat).set({ ...chat, users: [bob], messageCount: 1 });
  await sent(chat);
  expect(await storedChat(chat)).toMatchObject({ type: 'task_chat', users: [bob, ann], messageCount: 2 });
  await expect(dispatch(loadTaskChat({ chatId: 'unknown' }))).rejects.toThrow('No task');
});

test('the list comes with the jobs of its task chats, also when one cannot be read', async () => {
  for (const id of ['a-broken', 'b-shed']) {
    const metadata = { instructionType: 'job', jobId: id, scheduleId: null, instructionId: id };
    await admin.database.ref(`Jobs/${pin}/${id}`).set({ id, name: id });
    await chatDoc({ id }).set({ id, users: [bob, ann], type: 'task_chat', metadata });
  }
  vi.mocked(getJob).mockRejectedValueOnce(new Error('timeout'));
  const stop = dispatch(getChats());
  await soon(() => expect(getState().jobs.data).toHaveProperty('b-shed'));
  expect(getState().jobs.data).not.toHaveProperty('a-broken');
  expect(getState().chatMessaging.chatHistoryData.map(({ id }) => id)).toContain('a-broken');
  stop();
});

test('a task chat that goes on with another schedule brings that one, too', async () => {
  const chat = chatDoc({ id: 'sweep' });
  const metadata = { instructionType: 'schedule', jobId: null, scheduleId: 'early', instructionId: 'sweep' };
  await admin.database.ref(`Schedules/${pin}`).update({ early: { id: 'early' }, late: { id: 'late' } });
  await chat.set({ id: 'sweep', users: [bob, ann], type: 'task_chat', metadata });
  const stop = dispatch(getChats());
  await soon(() => expect(getState().scheduling.cache.has('early')).toBe(true));
  await chat.update({ 'metadata.scheduleId': 'late' });
  await soon(() => expect(getState().scheduling.cache.has('late')).toBe(true));
  stop();
});

test('a chat loads twenty more at a time, also when it opens again with what it had, and renews only what changed', async () => {
  const chat = direct('pages');
  const messages = Array.from({ length: 45 }, (_, index) => ({ ...text(chat, `${index}`), createdAt: index + 1 }));
  await chatDoc(chat).set(chat);
  await Promise.all(messages.map((message) => messageDoc(message).set(message)));
  let feed = createMessageFeed(pin, chat.id);
  const shows = (length: number, lastPage: boolean) =>
    soon(() => expect(feed.getPage()).toMatchObject({ messages: { length }, loading: false, lastPage }));

  let stop = feed.subscribe(() => {});
  await shows(20, false);
  const first = feed.getPage().messages;
  feed.loadMore();
  await shows(40, false);
  stop();
  feed = createMessageFeed(pin, chat.id);
  expect(feed.getPage().messages).toHaveLength(40);
  stop = feed.subscribe(() => {});
  await shows(45, true);
  // More than are shown one by one.
  const read = first.slice(0, 12);
  for (const message of read) await messageDoc(message).update({ readBy: [bob] });
  const marked = () => feed.getPage().messages.filter(({ readBy }) => readBy?.includes(bob));
  await soon(() => expect(marked()).toHaveLength(read.length));
  expect(first.filter((message) => !feed.getPage().messages.includes(message))).toHaveLength(read.length);

  // Nothing has waited for the query since the server answered.
  const own = await sent(chat);
  expect(feed.getPage().messages[0]).toEqual(own);
  // Two answers can come before the query has either message.
  const quick = [text(chat, 'One'), text(chat, 'Two')];
  for (const message of quick) showSentMessage(pin, message);
  expect(feed.getPage().messages.slice(0, 3)).toEqual([quick[1], quick[0], own]);
  stop();
  expect(createMessageFeed(ownCompany.pin, chat.id).getPage().messages).toEqual([]);
});

test('a page of older messages loads no newer ones, stays live, and leaves no gap however much is new', async () => {
  const chat = direct('stretches');
  let count = 0;
  const add = async (more: number) => {
    // Each two have the same time.
    const messages = Array.from({ length: more }, () => ({ ...text(chat, `${count}`), createdAt: 1 + (count++ >> 1) }));
    await Promise.all(messages.map((message) => messageDoc(message).set(message)));
  };
  await chatDoc(chat).set(chat);
  await add(65);
  const feed = createMessageFeed(pin, chat.id);
  const shown = () => feed.getPage().messages.map(({ messageData }) => Number(messageData));
  /** All from the newest on; which of two with the same time comes first is not known. */
  const missing = () => {
    const [found, oldest] = [new Set(shown()), Math.min(...shown())];
    return Array.from({ length: count }, (_, index) => index).filter(
      (index) => index > oldest + 1 && !found.has(index),
    );
  };
  const shows = (length: number) =>
    soon(() => expect([feed.getPage().loading, shown().length, missing()]).toEqual([false, length, []]));
  const stop = feed.subscribe(() => {});
  await shows(20);
  feed.loadMore();
  await shows(40);
  const read = vi.spyOn(sdk.QueryDocumentSnapshot.prototype, 'data');
  feed.loadMore();
  await shows(60);
  expect(read.mock.calls.length).toBeLessThan(30);
  read.mockRestore();

  await add(30);
  await shows(90);
  await messageDoc(feed.getPage().messages.at(-1)!).update({ messageData: '-1' });
  await soon(() => expect(shown().at(-1)).toBe(-1));

  await sdk.disableNetwork(firestore());
  await add(300);
  await sdk.enableNetwork(firestore());
  await soon(() => expect([shown().includes(count - 1), missing()]).toEqual([true, []]));
  const before = shown().length;
  feed.loadMore();
  await shows(before + 20);
  stop();
});

test('a developer who views the app as a member neither sends nor marks anything', async () => {
  const chat = direct('viewed');
  const message = await sent(chat);
  await messageDoc(message).update({ readBy: [] });
  lockWritesWhile(() => true);
  onTestFinished(() => lockWritesWhile(() => false));
  expect(await dispatch(addMessage(text(chat, 'Not mine'), chat))).toBe('readOnly');
  await expect(dispatch(markMessagesRead(chat, [message]))).rejects.toThrow('read-only');
  expect(pending(chat)).toEqual([]);
  expect(await stored(message)).toMatchObject({ readBy: [] });
});

test('a chat that its reader may not open yet shows its messages as soon as they may', async () => {
  const chat = direct('later');
  const message = text(chat, 'Welcome', bob);
  await chatDoc(chat).set({ ...chat, users: [bob] });
  await messageDoc(message).set(message);
  const feed = createMessageFeed(pin, chat.id);
  const names: (string | undefined)[] = [];
  const stops = [feed.subscribe(() => {}), listenToChat(pin, chat.id, ({ name }) => names.push(name))];
  // Refused by now.
  await expect(getChat(pin, chat.id)).rejects.toThrow('permission');
  await chatDoc(chat).update({ users: chat.users, name: 'Roof' });
  await soon(() => expect([feed.getPage().messages, names]).toEqual([[message], ['Roof']]));
  for (const stop of stops) stop();
});
