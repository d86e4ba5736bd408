import { addDays, toDay } from '@/domain/dates/dates';
import { startTestServer } from '../shared/testServer';

const server = await startTestServer();
afterAll(server.stop);
const { database, firestore } = await import('../shared/firebase');
const { countReplies, showNewestMessage } = await import('./chatRecords');

let pin = '';
beforeEach(async () => {
  pin = `company-${crypto.randomUUID()}`;
  await database.ref(`Companies/${pin}`).set({ pin, owner: 'boss', name: 'Acme' });
});

const chat = (id: string) => firestore.doc(`Chats/${pin}/Chat/${id}`);
const send = (chatId: string, id: string, createdAt: number) =>
  chat(chatId)
    .collection('Messages')
    .doc(id)
    .set({ id: `${pin}-${id}`, chatId, senderId: 'ann', createdAt, messageType: 'text', messageData: id });

async function upload([uploader, folder]: [uploader: string, folder: string], index: number) {
  const { getStorage } = await import('firebase-admin/storage');
  const file = getStorage()
    .bucket()
    .file(`${folder}/${String(index).repeat(36)}-5`);
  await file.save('picture', { metadata: { metadata: { uploader } } });
  return file;
}

const mediaOf = ({ name }: { name: string }) => ({ url: `https://clock.test/o/${encodeURIComponent(name)}` });

test('a chat shows its newest message, whichever arrives last', async () => {
  await chat('c').set({ id: 'c', users: ['ann', 'ben'], name: 'Crew' });
  await send('c', 'new', 9);
  await send('c', 'old', 5);
  await server.idle();
  const lastMessage = { messageType: 'text', messageData: 'new', createdAt: 9, senderId: 'ann' };
  const expected = { id: 'c', users: ['ann', 'ben'], name: 'Crew', lastMessage, updatedAt: 9 };
  expect((await chat('c').get()).data()).toEqual(expected);
  await showNewestMessage(pin, 'gone');
  expect((await chat('gone').get()).exists).toBe(false);
});

test('a message that tells nothing but its sender arrives, too', async () => {
  await chat('c').set({ users: ['ann', 'boss'] });
  await chat('c').collection('Messages').doc(`${pin}-bare`).set({ senderId: 'ann', createdAt: 4 });
  await server.idle();
  expect((await chat('c').get()).get('lastMessage')).toMatchObject({ senderId: 'ann', createdAt: 4 });
  expect((await firestore.doc(`Notifications/chat-${pin}-bare`).get()).get('userIds')).toEqual(['boss']);
});

test.each([
  ['job', 'Jobs', 'notes'],
  ['schedule', 'Schedules', 'instructions'],
])('a task of a %s shows how many messages its chat has', async (instructionType, tree, field) => {
  const record = database.ref(`${tree}/${pin}/r`);
  const [other, task] = [
    { id: 'other', text: 'Lock' },
    { id: 'task', text: 'Sweep' },
  ];
  await record.set({ id: 'r', updatedAt: 1, [field]: [other, task] });
  const metadata = { instructionType, jobId: 'r', scheduleId: 'r', instructionId: 'task' };
  // Without its id, as its members may write it.
  const conversation = { type: 'task_chat', users: ['ann'], metadata };
  await chat('task').set(conversation);
  const replies = async () => {
    await server.idle();
    return (await record.child(field).get()).val();
  };
  await Promise.all([1, 2, 3].map((time) => send('task', `m${time}`, time)));
  expect(await replies()).toEqual([other, { ...task, replies: 3 }]);
  // Open lists of schedules read it again.
  expect((await record.child('updatedAt').get()).val() > 1).toBe(tree === 'Schedules');
  await chat('task').collection('Messages').doc('m1').delete();
  expect(await replies()).toEqual([other, { ...task, replies: 2 }]);
  await chat('task').delete();
  expect(await replies()).toEqual([other, { ...task, replies: 0 }]);

  await record.remove();
  await countReplies(pin, 'task', {
    id: 'task',
    type: 'task_chat',
    users: [],
    metadata: { ...metadata, instructionType: 'job' },
  });
  expect((await record.get()).val()).toBeNull();
});

test('whoever takes over a shift joins the chats of its tasks, which go on with it', async () => {
  const [yesterday, tomorrow] = [-1, 1].map((days) => addDays(toDay(new Date()), days));
  const instructions = [{ id: 'task', text: 'Sweep' }];
  const series = { id: 's', startDate: yesterday, endDate: tomorrow, employeeIds: ['ann', 'cleo'], instructions };
  const schedules = database.ref(`Schedules/${pin}`);
  await schedules.child('s').set(series);
  const metadata = { instructionType: 'schedule', scheduleId: 's', instructionId: 'task' };
  await chat('task').set({ type: 'task_chat', users: ['ann', 'cleo'], metadata });
  await send('task', 'one', 1);
  await server.idle();
  const day = { id: 'd', startDate: tomorrow, employeeIds: ['ben', 'cleo'], splitFrom: 's' };
  await schedules.child('d').set({ ...(await schedules.child('s').get()).val(), ...day });
  await server.idle();
  expect((await chat('task').get()).get('users')).toEqual(['ann', 'cleo', 'ben']);
  await send('task', 'two', 2);
  await server.idle();
  const shown = await Promise.all(['s', 'd'].map((id) => schedules.child(`${id}/instructions/0/replies`).get()));
  expect(shown.map((count) => count.val())).toEqual([2, 2]);

  // A task that is discussed only after its shift was divided, and given to somebody who is not in the shift.
  const later = { id: 'later', text: 'Mop', assignedEmployees: ['eve'] };
  await schedules.update({ 's/instructions/1': later, 'd/instructions/1': later });
  await chat('later').set({ type: 'task_chat', users: ['ann'], metadata: { ...metadata, instructionId: 'later' } });
  await send('later', 'three', 3);
  await server.idle();
  expect(new Set((await chat('later').get()).get('users'))).toEqual(new Set(['ann', 'ben', 'cleo', 'eve']));

  // Else the chat is called deleted, and a press on it leads nowhere.
  await schedules.child('s').remove();
  await server.idle();
  expect((await chat('task').get()).get('metadata.scheduleId')).toBe('d');
});

test('a deleted chat takes its messages with their files, announcements and notices along, but nothing newer', async () => {
  const announcements = firestore.collection(`Announcements/${pin}/Chat/c/Messages`);
  await firestore.doc(`Notifications/${pin}`).set({ company: pin, data: { chatId: 'c' }, userIds: ['ann'] });
  await chat('c').set({ id: 'c', users: ['ann'], updatedAt: 5 });
  await send('c', 'a', 5);
  await announcements.doc('a').set({ createdAt: 5 });
  const uploads: [string, string][] = [
    ['ann', 'ChatMedia'],
    ['ann', 'recordings'],
    // Of this one she knows only the address.
    ['ben', 'ChatMedia'],
    // The plan of a job.
    ['ann', 'Media'],
  ];
  const files = await Promise.all(uploads.map(upload));
  const pasted = await upload(['ann', 'ChatMedia'], 9);
  await chat('c')
    .collection('Messages')
    .doc('a')
    .update({ messageMedia: files.map(mediaOf), messageData: mediaOf(pasted).url });
  await server.idle();
  await chat('c').delete();
  await server.idle();
  const left = async () => {
    const notices = firestore.collection('Notifications').where('company', '==', pin);
    const lists = [chat('c').collection('Messages'), announcements, notices];
    const results = await Promise.all(lists.map((list) => list.get()));
    return results.map(({ docs }) => docs.map(({ id }) => id));
  };
  expect(await left()).toEqual([[], [], []]);
  const stand = [...files, pasted].map(async (file) => (await file.exists())[0]);
  expect(await Promise.all(stand)).toEqual([false, false, true, true, true]);

  await chat('c').set({ id: 'c', users: ['ann'], updatedAt: 5 });
  await send('c', 'old', 5);
  await server.idle();
  const { chatDeleted } = await import('./triggers');
  const deleted = await chat('c').get();
  await send('c', 'new', 8);
  const event = { params: { pin, chatId: 'c' }, data: deleted };
  await chatDeleted.run(event as unknown as Parameters<typeof chatDeleted.run>[0]);
  expect((await left())[0]).toEqual(['new']);
});

const noticesOf = async () => {
  await server.idle();
  return (await firestore.collection('Notifications').where('company', '==', pin).get()).docs.map((one) => one.data());
};

test('what was edited or deleted stays neither in notices nor in the list of chats, nor do its files', async () => {
  await chat('c').set({ users: ['ann', 'boss'] });
  await send('c', 'first', 4);
  await send('c', 'secret', 5);
  const secret = chat('c').collection('Messages').doc('secret');
  const copy = firestore.doc(`Announcements/${pin}/Chat/c/Messages/secret`);
  const picture = await upload(['ann', 'ChatMedia'], 8);
  await secret.update({ messageMedia: [mediaOf(picture)] });
  await secret.update({ isAnnouncement: true, announcementCreated: 6, createdBy: 'ann' });
  await copy.set({ messageData: 'secret' });
  const shown = async () => [
    (await noticesOf()).map(({ body }) => body).toSorted(),
    (await chat('c').get()).get('lastMessage.messageData'),
  ];
  expect(await shown()).toEqual([['first', 'secret', 'secret'], 'secret']);
  await secret.update({ messageData: 'other' });
  expect(await shown()).toEqual([['first', 'other', 'other'], 'other']);
  // Taken back as an announcement, it leaves the notice of a message.
  await secret.update({ isAnnouncement: false });
  expect(await shown()).toEqual([['first', 'other'], 'other']);
  expect(await picture.exists()).toEqual([true]);
  await secret.delete();
  expect(await shown()).toEqual([['first'], 'first']);
  expect(await picture.exists()).toEqual([false]);
  expect((await copy.get()).exists).toBe(false);
  await chat('c').collection('Messages').doc('first').delete();
  expect(await shown()).toEqual([[], undefined]);
});

test('who is removed from a group loses its notices', async () => {
  await database.ref(`CompaniesUsers/${pin}/ben`).set({ id: 'ben' });
  await chat('c').set({ users: ['ann', 'ben', 'boss'] });
  await send('c', 'news', 5);
  await server.idle();
  await chat('c').update({ users: ['ann', 'boss'] });
  expect((await noticesOf()).map(({ userIds, unreadUsers }) => [userIds, unreadUsers])).toEqual([
    [['boss'], { boss: true }],
  ]);
});

test('who has been laid off does not learn what a message is changed to', async () => {
  const ben = database.ref(`CompaniesUsers/${pin}/ben`);
  await ben.set({ id: 'ben' });
  await chat('c').set({ users: ['ann', 'ben', 'boss'] });
  await send('c', 'plan', 5);
  await server.idle();
  await ben.update({ deleted: true });
  await chat('c').collection('Messages').doc('plan').update({ messageData: 'secret' });
  expect((await noticesOf()).map(({ userIds, unreadUsers, body }) => [userIds, unreadUsers, body])).toEqual([
    [['boss'], { boss: true }, 'secret'],
  ]);
});

test('a chat under the id of the team chat does not take that one along', async () => {
  const message = firestore.doc(`Bulletin/${pin}/Messages/m`);
  await message.set({ senderId: 'ann', createdAt: 4 });
  await chat('team_chat').set({ users: ['ann'], updatedAt: 5 });
  await chat('team_chat').delete();
  await server.idle();
  expect((await message.get()).exists).toBe(true);
});
