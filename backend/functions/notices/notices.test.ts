import { addDays, toDay } from '@/domain/dates/dates';
import type { ChatMessage } from '@/domain/records/chat';
import type { Schedule } from '@/domain/records/schedule';
import type { WorkDay } from '@/domain/records/workDay';
import { startTestServer } from '../shared/testServer';

const server = await startTestServer();
afterAll(server.stop);
const { database, firestore } = await import('../shared/firebase');

/** The boss and Ada are admins who want to hear of everything; Ann and Ben work; Lee was laid off. */
let pin = '';
beforeEach(async () => {
  pin = `company-${crypto.randomUUID()}`;
  const member = (id: string, more: object = {}) => ({ id, name: id.toUpperCase(), ...more });
  await database.ref().update({
    [`Companies/${pin}`]: { pin, owner: 'boss', name: 'Acme', displayName: 'Boss', adminIds: ['ada'] },
    [`CompaniesUsers/${pin}`]: {
      ada: member('ada', { isAdmin: true }),
      ann: member('ann'),
      ben: member('ben'),
      lee: member('lee', { deleted: true }),
    },
  });
  const everybody = ['boss', 'ada', 'ann', 'lee'];
  const kinds = ['notes', 'taskCompleted', 'workDaySubmit', 'clockIn'];
  await firestore.doc(`PushSettings/${pin}`).set(Object.fromEntries(kinds.map((kind) => [kind, everybody])));
  await server.idle();
});

/** What is new since the last time: type, body and readers. */
const seen = new Set<string>();
async function news(): Promise<unknown[]> {
  await server.idle();
  const { docs } = await firestore.collection('Notifications').where('company', '==', pin).orderBy('timestamp').get();
  const fresh = docs.filter(({ id }) => !seen.has(id));
  for (const { id } of fresh) seen.add(id);
  return fresh.map((notice) => [notice.get('data.type'), notice.get('body'), notice.get('userIds').toSorted()]);
}

test('admins hear once of a clock-in, a clock-out over midnight and a note', async () => {
  const day = '2024-03-04';
  const start = `${day}T20:00:00-05:00`;
  const running: WorkDay = {
    id: pin,
    employeeID: 'ann',
    submittedBy: 'ann',
    date: day,
    queryDate: day,
    duration: 0,
    startDate: start,
    timerStart: start,
  };
  const place = database.ref(`WorkDaysMaster/${pin}`);
  await place.child('w').set(running);
  await place.child('w/updatedAt').set(2);
  expect(await news()).toEqual([['work_day_submit', 'ANN has clocked in.', ['ada', 'boss']]]);

  const { startDate: _, ...finished } = running;
  const notes = [
    { id: `${pin}-1`, text: 'Ladder is broken' },
    { id: `${pin}-2`, text: ' ' },
  ];
  await place.set({ a: { ...finished, id: 'a', notes }, b: { ...finished, id: 'b', queryDate: '2024-03-05', notes } });
  expect(await news()).toEqual(
    expect.arrayContaining([
      ['work_day_submit', 'ANN has clocked out.', ['ada', 'boss']],
      ['note_added', 'ANN: Ladder is broken', ['ada', 'boss']],
    ]),
  );
  await place.child('a').update({ duration: 5, submittedBy: 'boss' });
  expect(await news()).toEqual([]);
  const clockOut = firestore.doc(`Notifications/out-ann-${Date.parse(start)}`);
  expect((await clockOut.get()).exists).toBe(true);
  // Its readers have cleared it.
  await clockOut.delete();
  await place.child('late').set({ ...finished, id: 'late' });
  await server.idle();
  expect((await clockOut.get()).exists).toBe(false);
  await place.child('c').set({ ...finished, id: `${pin}-c`, timerStart: null, submittedBy: 'ada' });
  expect(await news()).toEqual([['work_day_submit', 'A work day of ANN was added.', ['boss']]]);
});

test('people hear of plans that concern them', async () => {
  const today = toDay(Date.now());
  const [first, last] = [addDays(today, 2), addDays(today, 8)];
  const schedule: Schedule = {
    id: pin,
    startDate: first,
    endDate: last,
    weekDays: [0, 1, 2, 3, 4, 5, 6],
    repeating: true,
    startTime: 'Tue Mar 05 2024 08:30:00 GMT-0500',
    startHourMin: 8.5,
    jobId: '',
    address: '',
    employeeIds: ['ann', 'lee', 'ada'],
    instructions: [{ id: 'i', text: 'Sweep' }],
    submittedBy: 'ada',
    updatedAt: 1,
  };
  const save = async (changes: Partial<Schedule>, id = 's') => {
    Object.assign(schedule, changes, { updatedAt: (schedule.updatedAt ?? 0) + 1 });
    await database.ref(`Schedules/${pin}/${id}`).set(schedule);
    return news();
  };
  const told = (type: string, text = '') => [[type, expect.stringMatching(`${text}.* at 8:30 AM`), ['ann']]];
  const changed = (text?: string) => told('schedule_updated', text);
  const off = changed('^You no longer work');
  expect(await save({})).toEqual(told('schedule_created'));
  expect(await save({ endDate: addDays(last, -1), deletedDates: [addDays(first, 1), last] })).toEqual(off);
  expect(await save({ address: 'Main St' })).toEqual(changed());
  const photo = { id: 'p', uri: 'https://clock.test/p', width: 4, height: 3, type: 'image' as const };
  const task = { id: 'i', text: 'Sweep', assignedEmployees: ['ann'] };
  expect(await save({ instructions: [task] })).toEqual(changed('^Tasks changed'));
  expect(await save({ instructions: [{ ...task, media: photo }] })).toEqual(changed('^Tasks changed'));
  expect(await save({ instructions: [{ ...task, media: [photo], replies: 1 }] })).toEqual([]);
  expect(await save({ endDate: last, deletedDates: null })).toEqual(told('schedule_created'));
  const marked = { instructions: [{ ...task, media: photo, isMarked: true }], lastCompletedInstruction: 'i' };
  expect(await save({ ...marked, instructionsCompletedAt: 5, submittedBy: 'ann' })).toEqual([
    ['schedule_task_complete', 'ANN has completed “Sweep”.', ['ada', 'boss']],
  ]);
  expect(await save({ employeeIds: ['lee', 'ada'], submittedBy: 'ada' })).toEqual(off);
  const past = { startDate: '2024-03-04', endDate: '2024-03-05', employeeIds: ['ann'] };
  expect(await save({ ...past, id: `${pin}-2` }, 's2')).toEqual([]);
  expect(await save({ ...past, id: `${pin}-2`, address: '' }, 's2')).toEqual([]);
});

test('a job tells of its finished tasks, a request of the decision about it', async () => {
  const job = database.ref(`Jobs/${pin}/j`);
  const notes = [{ id: 'n', text: 'Order nails' }];
  await job.set({ id: pin, name: 'Roof', notes });
  expect(await news()).toEqual([]);
  await job.update({ notesCompletedAt: 7, lastNoteCompleted: 'n', submittedBy: 'boss' });
  expect(await news()).toEqual([['job_task_complete', 'Boss has completed “Order nails”.', ['ada']]]);

  await firestore
    .doc(`TimeOff/${pin}/Policies/p`)
    .set({ id: 'p', timeUnit: 'days', balance: 9, dateCreated: '2024-01-01' });
  const request = firestore.doc(`TimeOff/${pin}/Requests/r`);
  const days = { startDate: '2024-03-04', endDate: '2024-03-05', days: [] };
  const fields = { id: 'r', policy: 'p', requiresApproval: true, submittedBy: 'ann', balanceUsed: 1, ...days };
  await request.set({ ...fields, approvalStatus: 'pending' });
  expect(await news()).toEqual([
    ['pending_time_off_request', 'ANN asks for time off: Mar 4, 2024 to Mar 5, 2024', ['ada', 'boss']],
  ]);
  await request.update({ approvalStatus: 'approved', approvedBy: 'ada' });
  expect(await news()).toEqual([['approved_time_off_request', 'Mar 4, 2024 to Mar 5, 2024', ['ann']]]);
  // Pay day comes months later, when the push is no longer on record.
  const push = firestore.doc('Outbox/leave-r-approved');
  await push.delete();
  await request.update({ paid: null, paidDays: ['2024-03-04'] });
  await request.update({ paid: 'paid', paidDays: [] });
  await server.idle();
  expect((await push.get()).exists).toBe(false);

  // Nobody has to approve a sick day, but its shift may need somebody else.
  const sick = { ...fields, requiresApproval: false, approvalStatus: 'approved', startDate: '2024-03-07', endDate: '' };
  const sickDay = firestore.doc(`TimeOff/${pin}/Requests/sick`);
  await sickDay.set({ ...sick, id: 'sick' });
  expect(await news()).toEqual([['approved_time_off_request', 'ANN takes time off: Mar 7, 2024', ['ada', 'boss']]]);
  await sickDay.update({ paid: 'paid' });
  await firestore.doc(`TimeOff/${pin}/Requests/own`).set({ ...sick, id: 'own', submittedBy: 'ada' });
  expect(await news()).toEqual([]);
});

test('a message reaches the others of its chat, the team chat everybody who is still there', async () => {
  const message = (id: string, more: Partial<ChatMessage> = {}): ChatMessage => ({
    id: `${pin}-${id}`,
    chatId: 'c',
    senderId: 'ann',
    createdAt: 1,
    messageType: 'text',
    messageData: 'Hello',
    ...more,
  });
  await firestore.doc(`Chats/${pin}/Chat/c`).set({ id: 'c', users: ['ann', 'ben', 'lee'] });
  const first = firestore.doc(`Chats/${pin}/Chat/c/Messages/1`);
  await first.set(message('1'));
  expect(await news()).toEqual([['chat_message_received', 'Hello', ['ben']]]);
  await first.update({ readBy: ['ben'] });
  expect(await news()).toEqual([]);
  await first.update({ isAnnouncement: true, announcementCreated: 5, createdBy: 'ben' });
  expect(await news()).toEqual([['announcement_added', 'Hello', ['ann']]]);
  await firestore.doc(`Bulletin/${pin}/Messages/2`).set(message('2', { messageType: 'image', messageData: null }));
  expect(await news()).toEqual([['chat_message_received', 'Photo', ['ada', 'ben', 'boss']]]);
});

test('the first message about a task already reaches whoever it is assigned to', async () => {
  await database.ref(`Jobs/${pin}/j`).set({ id: 'j', notes: [{ id: 't', text: 'Tile', assignedEmployees: ['ben'] }] });
  const chat = firestore.doc(`Chats/${pin}/Chat/t`);
  const metadata = { instructionType: 'job', scheduleId: null, jobId: 'j', instructionId: 't' };
  await chat.set({ id: 't', type: 'task_chat', users: ['ann', 'boss'], metadata });
  const message = { id: `${pin}-t`, chatId: 't', senderId: 'boss', createdAt: 1, messageType: 'text' };
  await chat
    .collection('Messages')
    .doc(message.id)
    .set({ ...message, messageData: 'Grey grout' });
  expect(await news()).toEqual([['chat_message_received', 'Grey grout', ['ann', 'ben']]]);
});
