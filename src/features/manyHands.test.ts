import { onTestFinished, vi } from 'vitest';
import type { Chat } from '@/domain/records/chat';
import type { FileFolder } from '@/domain/records/file';
import type { Holiday } from '@/domain/records/holiday';
import type { Company } from '@/domain/records/company';
import type { Employee, Role } from '@/domain/records/people';
import type { WorkDay } from '@/domain/records/workDay';
import { buildDefaultWorkDay } from '@/domain/workDays/defaultWorkDay';
import { addDays, HOUR_MS, toDay } from '@/domain/dates/dates';
import type { Invoice } from '@/domain/records/invoice';
import { DEFAULT_INVOICE_SETTINGS } from '@/domain/invoices/settings';
import type { InvoiceEditing } from './invoices/operations/editInvoice';
import type { Client } from '@/domain/records/client';
import type { Job } from '@/domain/records/job';
import type { Schedule } from '@/domain/records/schedule';
import type { TaskGroup, WorkDayTask } from '@/domain/records/task';
import type { TimeOffPolicy } from '@/domain/records/timeOff';
import { isDeletedMeanwhile } from '@/domain/utils/errors';
import { changedFields, withoutEmpty } from '@/domain/utils/mergeChanges';
import { createNewClient } from '@/features/jobs/clients/clientForm';
import { editSettings } from '@/features/company-settings/form/settingsEdit';
import { createNewJob } from '@/features/jobs/editor/jobForm';
import { ActionTypes } from '@/store/actionTypes';
import { startTestServer } from '../../backend/functions/shared/testServer';
import { slowLine } from '../../e2e/slowLine';
import { openApp } from './workdays/testApp';

// Ann and Bob run the office together, each with an app of their own. Her line takes 100 ms each way.

const answers = { areLost: false, neverArrive: false };
const losing = <Save extends (...given: never[]) => Promise<unknown>>(save: Save) =>
  (async (...given: Parameters<Save>) => {
    if (answers.neverArrive) throw new Error('timeout');
    const result = await save(...given);
    if (answers.areLost) throw new Error('timeout');
    return result;
  }) as Save;
/** Set anew for each app, so that each has a queue and a connection of its own. */
function loseAnswers(): void {
  vi.doMock('@/services/server/saveOnline', async (load) => {
    const original = await load<typeof import('@/services/server/saveOnline')>();
    return { ...original, saveOnline: losing(original.saveOnline) };
  });
  vi.doMock('@/services/server/inTurn', async (load) => {
    const original = await load<typeof import('@/services/server/inTurn')>();
    return { inTurn: losing(original.inTurn) };
  });
}

const server = await startTestServer();
const port = Number(new URL(server.url).port);
const lines = await Promise.all([port, server.firestorePort].map((each) => slowLine(each, 100)));
const stored = await import('../../backend/functions/shared/firebase');
afterAll(async () => {
  for (const line of lines) line.close();
  await server.stop();
});

async function openOffice(url: string, email: string) {
  loseAnswers();
  const app = await openApp({ ...server, url });
  const operations = {
    ...(await import('./jobs/operations/addJob')),
    ...(await import('./jobs/operations/updateJobs')),
    ...(await import('./jobs/operations/completeJobNote')),
    ...(await import('./jobs/operations/clients')),
    ...(await import('./jobs/operations/folders')),
    ...(await import('./tasks')),
    ...(await import('./chat/operations/chats')),
    ...(await import('./scheduling')),
    ...(await import('./employees/operations/editProfile')),
    ...(await import('./account')),
    ...(await import('./employees')),
    ...(await import('./employees/operations/roles')),
    ...(await import('./invoices/operations/editInvoice')),
    ...(await import('./invoices/operations/invoices')),
    ...(await import('./time-off')),
    ...(await import('@/services/server/inTurn')),
    ...(await import('@/services/server/saveCommand')),
  };
  await app.dispatch(app.account.signUp(email, 'correct horse'));
  return { ...app, ...app.workDays, ...operations, id: app.getState().activeUser.data.id ?? '' };
}
type Office = Awaited<ReturnType<typeof openOffice>>;

const ann = await openOffice(server.url.replace('127.0.0.1', '127.0.0.2'), 'ann@office.test');
const bob = await openOffice(server.url, 'bob@office.test');
const company = { pin: ann.id, owner: ann.id, name: 'Acme', adminIds: [bob.id] };
const { pin } = company;
await ann.dispatch(ann.account.addCompany(company));
await stored.database.ref(`CompaniesUsers/${pin}/${bob.id}`).set({ id: bob.id, name: 'Bob', isAdmin: true });
await server.idle();
for (const { dispatch } of [ann, bob]) dispatch({ type: ActionTypes.CHANGE_COMPANY, company });

const inDatabase = async (path: string) => (await stored.database.ref(path).get()).val();
const inFirestore = async (path: string) => (await stored.firestore.doc(path).get()).data();

interface Kind<Model extends { id: string }> {
  record: Omit<Model, 'id'>;
  /** What Ann and Bob make of it, each for themself. */
  changes: [Partial<Model>, Partial<Model>];
  /** Of lists that both have changed. */
  merged?: Partial<Model>;
  /** What Bob makes of Ann's change, besides its texts. */
  corrected?: Partial<Model>;
  save(office: Office, edited: Model, opened: Model | null): Promise<unknown>;
  remove?(office: Office, record: Model): Promise<unknown>;
  read(id: string): Promise<unknown>;
}
const kind = <Model extends { id: string }>(name: string, given: Kind<Model>) =>
  [name, given as never] as [string, Kind<{ id: string }>];

/** It gets no time of creation, which old records lack too. */
const { id: _job, ...job } = createNewJob();
const { id: _client, ...client } = createNewClient();
const picture = (id: string) => ({ id, uri: id, width: 1, height: 1, type: 'image' as const });
const note = (...pictures: string[]) => [{ id: 'note', text: 'Sweep', media: pictures.map(picture) }];
const line = (id: string, subtotal: string) => ({ id, description: id, quantity: '', subtotal, taxable: false });
const task = { title: 'Paint', description: '', color: 'red' } as Omit<WorkDayTask, 'id'>;

/** A form hands over the same object at each press. */
const forms = new WeakMap<object, object>();
function asForm<Model extends object, Form extends object>(opened: Model, toForm: (opened: Model) => Form): Form {
  const form = forms.get(opened) ?? toForm(opened);
  forms.set(opened, form);
  return form as Form;
}

const saveJob: Kind<Job>['save'] = ({ dispatch, addJob }, edited, opened) => dispatch(addJob(edited, opened));
const removeJob: Kind<Job>['remove'] = ({ dispatch, deleteJob }, removed) => dispatch(deleteJob(removed));
const readJob = (id: string) => inDatabase(`Jobs/${pin}/${id}`);

const lastMessage = { messageType: 'text', messageData: 'Hello', createdAt: 1, senderId: bob.id } as const;

const today = toDay();

/** A holiday goes by its date. */
const dates = new Map<string, string>();
function dateOf(id: string): string {
  const date = dates.get(id) ?? addDays('2026-01-01', dates.size);
  dates.set(id, date);
  return date;
}

/** A second press comes from the same editor. */
const editors = new Map<string, InvoiceEditing>();

const kinds = [
  kind<Job>('a job', {
    record: { ...job, name: 'Roof', tasks: ['nail'], accessList: ['zoe'] },
    changes: [
      { name: 'Roofs', tasks: ['nail', 'saw'], accessList: [] },
      { address: 'Road 1', tasks: ['nail', 'paint'], accessList: ['zoe', 'eve'] },
    ],
    merged: { tasks: expect.arrayContaining(['nail', 'saw', 'paint']), accessList: ['eve'] },
    save: saveJob,
    remove: removeJob,
    read: readJob,
  }),
  kind<Job>('the pictures of one instruction', {
    record: { ...job, name: 'Roof', notes: note('old') },
    changes: [{ notes: note('old', 'hers') }, { notes: note('old', 'his') }],
    merged: {
      notes: [{ id: 'note', text: 'Sweep', media: expect.arrayContaining(['old', 'hers', 'his'].map(picture)) }],
    },
    save: saveJob,
    remove: removeJob,
    read: readJob,
  }),
  kind<Job>('the text of a job and who sees it', {
    record: { ...job, name: 'Roof', details: 'Key' },
    changes: [{ details: 'Key\nRing twice' }, { privacyLevels: { notes: 'admin' } }],
    merged: { details: 'for admins: Key\nRing twice' },
    save: (office, edited, opened) =>
      opened
        ? office.dispatch(office.updateJob(edited.id, changedFields(opened, edited), opened))
        : saveJob(office, edited, null),
    remove: removeJob,
    async read(id) {
      const [record, hidden] = await Promise.all([readJob(id), inDatabase(`JobDetails/${pin}/${id}`)]);
      return record && { ...record, details: hidden ? `for admins: ${hidden}` : record.details };
    },
  }),
  kind<Client>('a client', {
    record: { ...client, name: 'Smith' },
    changes: [{ city: 'Leeds' }, { email: 'smith@mail.test' }],
    save: ({ addClient }, edited, opened) => addClient(pin, edited, opened),
    remove: ({ deleteClient }, { id }) => deleteClient(pin, id),
    read: (id) => inFirestore(`CompanyClients/${pin}/Clients/${id}`),
  }),
  kind<WorkDayTask>('a task', {
    record: task,
    changes: [{ title: 'Paint walls' }, { color: 'blue' }],
    save: ({ addWorkDayTask }, edited, opened) => addWorkDayTask(pin, edited, opened),
    remove: ({ dispatch, deleteWorkDayTask }, { id }) => dispatch(deleteWorkDayTask(id)),
    read: (id) => inFirestore(`CompanyWorkDayTasks/${pin}/WorkDayTasks/${id}`),
  }),
  kind<TaskGroup>('a task group', {
    record: { title: 'Roof', tasks: ['nail'], instructions: note('old') },
    changes: [
      { tasks: ['nail', 'saw'], instructions: note('old', 'hers') },
      { tasks: ['nail', 'paint'], instructions: note('old', 'his') },
    ],
    corrected: { instructions: [{ id: 'note', text: 'Sweep twice', media: ['old', 'hers'].map(picture) }] },
    merged: {
      tasks: expect.arrayContaining(['nail', 'saw', 'paint']),
      instructions: [{ id: 'note', text: 'Sweep', media: expect.arrayContaining(['old', 'hers', 'his'].map(picture)) }],
    },
    save: ({ addTaskGroup }, edited, opened) => addTaskGroup(pin, edited, opened),
    remove: ({ dispatch, deleteTaskGroup }, { id }) => dispatch(deleteTaskGroup(id)),
    read: (id) => inFirestore(`CompanyTaskGroups/${pin}/TaskGroups/${id}`),
  }),
  kind<Chat>('a chat', {
    record: { name: 'Roofers', users: [ann.id, bob.id] },
    changes: [{ users: [ann.id, bob.id, 'zoe'], name: 'Masons' }, { users: [ann.id, bob.id, 'eve'] }],
    merged: { users: expect.arrayContaining([ann.id, bob.id, 'zoe', 'eve']) },
    save: ({ dispatch, updateChat }, edited, opened) =>
      dispatch(updateChat(opened ? asForm(opened, (held) => ({ ...held, lastMessage })) : edited, edited)),
    async remove({ dispatch, deleteChat }, chat) {
      await dispatch(deleteChat(chat));
      await server.idle();
    },
    read: (id) => inFirestore(`Chats/${pin}/Chat/${id}`),
  }),
  kind<TimeOffPolicy>('a leave policy', {
    record: { name: 'Holiday', assignedEmployees: ['zoe'] } as unknown as TimeOffPolicy,
    changes: [
      { assignedEmployees: ['zoe', 'eve'], name: 'Leave' },
      { assignedEmployees: ['zoe', 'kim'], color: 'red' },
    ],
    merged: { assignedEmployees: expect.arrayContaining(['zoe', 'eve', 'kim']) },
    save: ({ dispatch, saveTimeOffPolicy }, edited, opened) => dispatch(saveTimeOffPolicy(edited, opened)),
    remove: ({ dispatch, deleteTimeOffPolicy }, policy) => dispatch(deleteTimeOffPolicy(policy)),
    read: (id) => inFirestore(`TimeOff/${pin}/Policies/${id}`),
  }),
  kind<Schedule>('a schedule', {
    record: { startDate: '2026-03-04', endDate: '2026-03-04', employeeIds: ['zoe'] } as unknown as Schedule,
    changes: [
      { employeeIds: ['zoe', 'eve'], address: 'Road 1' },
      { employeeIds: ['zoe', 'kim'], endHourMin: 17 },
    ],
    merged: { employeeIds: expect.arrayContaining(['zoe', 'eve', 'kim']) },
    save: ({ dispatch, addSchedule }, edited, opened) => dispatch(addSchedule(edited, opened ?? undefined)),
    remove: ({ dispatch, deleteSchedule }, schedule) => dispatch(deleteSchedule(schedule)),
    read: (id) => inDatabase(`Schedules/${pin}/${id}`),
  }),
  kind<FileFolder>('a folder', {
    record: { name: 'Plans', privacy: 'public' } as FileFolder,
    changes: [{ name: 'Drawings' }, { privacy: 'admin' }],
    save: ({ saveFolder }, { id, ...fields }, opened) =>
      saveFolder(pin, id, fields, opened && asForm(opened, ({ name, privacy }) => ({ name, privacy }))),
    remove: ({ deleteFolder }, { id }) => deleteFolder(pin, id),
    read: (id) => inFirestore(`CompanyFileFolders/${pin}/FileFolders/${id}`),
  }),
  kind<Holiday & { id: string }>('a holiday', {
    record: { date: '', title: 'Summer', percentIncrease: 1.5, statPay: [{ employeeId: 'zoe', hours: '8' }] },
    changes: [
      { title: 'Midsummer', statPay: [{ employeeId: 'eve', hours: '8' }] },
      { percentIncrease: 2, statPay: [{ employeeId: 'zoe', hours: '4' }] },
    ],
    merged: { statPay: expect.arrayContaining([{ employeeId: 'eve', hours: '8' }]) },
    save({ dispatch, createHoliday }, edited, opened) {
      const date = dateOf(edited.id);
      return dispatch(createHoliday({ ...edited, date }, opened && asForm(opened, (held) => ({ ...held, date }))));
    },
    remove: ({ dispatch, deleteHoliday }, holiday) => dispatch(deleteHoliday({ ...holiday, date: dateOf(holiday.id) })),
    read: (id) => inFirestore(`CompanyHolidays/${pin}/Holidays/${dateOf(id)}`),
  }),
  kind<Role>('a role', {
    record: { title: 'Crew' },
    changes: [{ title: 'Roofers' }, {}],
    save: ({ dispatch, addRole }, edited, opened) => dispatch(addRole(edited, opened)),
    remove: ({ dispatch, deleteRole }, { id }) => dispatch(deleteRole(id)),
    read: (id) => inDatabase(`Roles/${pin}/${id}`),
  }),
  kind<WorkDay>('a work day', {
    record: buildDefaultWorkDay(pin, 'eve', '2026-03-04', pin, { duration: HOUR_MS }),
    changes: [{ jobId: 'roof' }, { notes: note('his') }],
    save: ({ dispatch, addWorkDay, editWorkDay }, edited, opened) =>
      opened ? dispatch(editWorkDay(edited, opened)) : dispatch(addWorkDay(edited)),
    async remove({ dispatch, deleteWorkDay, getClockInCache }, workDay) {
      await dispatch(deleteWorkDay(workDay));
      await getClockInCache().commitOfflineCache();
    },
    read: (id) => inDatabase(`WorkDaysMaster/${pin}/${id}`),
  }),
  kind<Invoice>('an invoice', {
    record: {
      client: '',
      status: 'draft',
      createdAt: 1,
      createdBy: '',
      settings: DEFAULT_INVOICE_SETTINGS,
      lineItems: [],
    },
    changes: [
      { lineItems: [line('hers', '9')], settings: { ...DEFAULT_INVOICE_SETTINGS, taxAmount: '5' } },
      { lineItems: [line('his', '5')] },
    ],
    corrected: { lineItems: [line('hers', '12')], settings: { ...DEFAULT_INVOICE_SETTINGS, taxAmount: '20' } },
    merged: { lineItems: expect.arrayContaining(['hers', 'his'].map((id) => expect.objectContaining({ id }))) },
    async save(office, edited, opened) {
      const key = JSON.stringify([office.id, edited, opened]);
      const begin = opened ?? { ...edited, createdBy: office.id };
      const editor = editors.get(key) ?? office.dispatch(office.editInvoice(begin, opened !== null));
      editors.set(key, editor);
      if (opened) editor.change(() => edited);
      await editor.save();
    },
    remove: ({ dispatch, deleteInvoice }, invoice) => dispatch(deleteInvoice(invoice)),
    read: (id) => inFirestore(`CompanyInvoices/${pin}/Invoices/${id}`),
  }),
  kind<WorkDay>('a pay mark', {
    record: buildDefaultWorkDay(pin, 'eve', today, pin, { duration: HOUR_MS }),
    changes: [{ jobId: 'roof' }, { paid: today }],
    save: ({ dispatch, addWorkDay, editWorkDay, payWorkDays }, edited, opened) => {
      if (!opened) return dispatch(addWorkDay(edited));
      if (edited.paid === opened.paid) return dispatch(editWorkDay(edited, opened));
      return dispatch(payWorkDays([opened], 'eve', { start: today, end: today }, Boolean(edited.paid)));
    },
    async read(id) {
      const workDay = await inDatabase(`WorkDaysMaster/${pin}/${id}`);
      // Marked with the day of the press, which midnight may have made tomorrow.
      return workDay?.paid ? { ...workDay, paid: today } : workDay;
    },
  }),
];

/** What no app makes by itself is there from the beginning. */
async function place(records: Record<string, unknown>): Promise<void> {
  for (const [path, record] of Object.entries(records)) {
    await stored.database.ref(path).transaction((held) => held ?? record);
  }
  if (answers.areLost) throw new Error('timeout');
}

/** Ann and Bob are in another company for a moment. */
function within(office: Office, id: string, save: () => Promise<void>): Promise<void> {
  office.dispatch({ type: ActionTypes.CHANGE_COMPANY, company: { ...company, pin: id } });
  const saved = save();
  office.dispatch({ type: ActionTypes.CHANGE_COMPANY, company });
  return saved;
}

const others = [
  kind<Company & { id: string }>('settings', {
    record: { ...company, locationEnabled: false, payPeriod: 'weekly' },
    changes: [
      { name: 'Acme & Co', locationEnabled: true },
      { displayName: 'Ann', jobRequired: true },
    ],
    async save(office, { id, ...edited }, opened) {
      const member = { id: bob.id, name: 'Bob', isAdmin: true };
      if (!opened)
        return place({ [`Companies/${id}`]: { ...edited, pin: id }, [`CompaniesUsers/${id}/${bob.id}`]: member });
      return within(office, id, () => office.dispatch(office.saveSettings(editSettings(opened, { ...edited }))));
    },
    read: (id) => inDatabase(`Companies/${id}`),
  }),
  kind<Employee>('an employee', {
    record: { name: 'Kim', roleId: 'mason' },
    changes: [
      { name: 'Kim Lee', roleId: 'roofer' },
      { wage: '22', color: '#112233' },
    ],
    save: ({ dispatch, editProfile }, edited, opened) =>
      opened ? dispatch(editProfile(edited, opened)) : place({ [`CompaniesUsers/${pin}/${edited.id}`]: edited }),
    async remove({ dispatch, deleteEmployee }, { id }) {
      await place({ [`CompaniesUsers/${pin}/${id}/deleted`]: true });
      await dispatch(deleteEmployee(id));
    },
    async read(id) {
      const [record, wage] = await Promise.all([
        inDatabase(`CompaniesUsers/${pin}/${id}`),
        inDatabase(`Wages/${pin}/${id}`),
      ]);
      return record && { wage, ...record };
    },
  }),
];
kinds.push(...others);

/** "a leave policy" becomes "leave-policy". */
const idOf = (name: string) => name.replace(/^an? /, '').replaceAll(' ', '-');
const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

test.each(kinds)('two people who save %s 0 to 700 ms apart keep the changes of both', async (name, kind) => {
  const both = { ...kind.changes[0], ...kind.changes[1], ...kind.merged };
  const apart = [0, 100, 200, 300, 500, 700];
  await Promise.all(
    apart.map(async (ms) => {
      const record = { ...kind.record, id: `${idOf(name)}-${ms}` };
      await kind.save(bob, record, null);
      const press = async (office: Office, change: object) => kind.save(office, { ...record, ...change }, record);
      const first = press(ann, kind.changes[0]);
      await pause(ms);
      await Promise.all([first, press(bob, kind.changes[1])]);
      expect(await kind.read(record.id)).toMatchObject(both);
    }),
  );
});

test.each(kinds)(
  'a second press after a lost answer leaves alone what Bob made of %s meanwhile',
  async (name, kind) => {
    const [hers, his] = kind.changes;
    const record = { ...kind.record, id: `${idOf(name)}-lost` };
    const loseAnswer = async (edited: typeof record, opened: typeof record | null) => {
      answers.areLost = true;
      await expect(kind.save(ann, edited, opened)).rejects.toThrow('timeout');
      answers.areLost = false;
    };
    await loseAnswer(record, null);
    await kind.save(bob, { ...record, ...his }, record);
    await kind.save(ann, record, null);
    expect(await kind.read(record.id)).toMatchObject(his);

    const opened = { ...record, ...his };
    const edited = { ...opened, ...hers };
    const texts = Object.entries(hers).filter(([, value]) => typeof value === 'string');
    const corrected = Object.fromEntries(texts.map(([field, text]) => [field, `${text}, corrected`]));
    await loseAnswer(edited, opened);
    await kind.save(bob, { ...edited, ...corrected, ...kind.corrected }, edited);
    await kind.save(ann, edited, opened);
    const kept = Object.entries(corrected).map(([field, text]) => [field, expect.stringMatching(`${text}$`)]);
    expect(await kind.read(record.id)).toMatchObject({ ...Object.fromEntries(kept), ...kind.corrected });
  },
);

test.each(kinds)('a try at %s that Ann has given up is not taken back by her next form', async (name, kind) => {
  const record = { ...kind.record, id: `${idOf(name)}-again` };
  await kind.save(ann, record, null);
  answers.areLost = true;
  await expect(kind.save(ann, { ...record, ...kind.changes[0] }, record)).rejects.toThrow('timeout');
  answers.areLost = false;
  const [, change] = kind.changes;
  await kind.save(ann, { ...record, ...change }, { ...record });
  expect(await kind.read(record.id)).toMatchObject({ ...kind.changes[0], ...change, ...kind.merged });
});

test.each(kinds)('what Bob has taken back of %s stays so when Ann presses once more', async (name, kind) => {
  const opened = { ...kind.record, id: `${idOf(name)}-taken` };
  await kind.save(ann, opened, null);
  const before = await kind.read(opened.id);
  const edited = { ...opened, ...kind.changes[0] };
  answers.areLost = true;
  await expect(kind.save(ann, edited, opened)).rejects.toThrow('timeout');
  answers.areLost = false;
  await kind.save(bob, { ...opened }, edited);
  await kind.save(ann, edited, opened);
  const fields = Object.keys(kind.changes[0]);
  const only = (record: unknown) => Object.fromEntries(fields.map((field) => [field, Object(record)[field]]));
  expect(only(await kind.read(opened.id))).toEqual(only(before));
});

test.each(kinds.filter(([name, { remove }]) => remove && name !== 'an employee'))(
  'a second press does not bring back %s that has arrived and was deleted since',
  async (name, kind) => {
    const record = { ...kind.record, id: `${idOf(name)}-deleted` };
    answers.areLost = true;
    await expect(kind.save(ann, record, null)).rejects.toThrow('timeout');
    answers.areLost = false;
    await kind.remove?.(bob, record);
    const left = await kind.read(record.id);
    await expect(kind.save(ann, record, null)).rejects.toThrow();
    expect(await kind.read(record.id)).toEqual(left);
  },
);

test.each(kinds)(
  'a second press for %s counts when the first never arrived, whatever Bob has done meanwhile',
  async (name, kind) => {
    const opened = { ...kind.record, id: `${idOf(name)}-never` };
    await kind.save(ann, opened, null);
    const edited = { ...opened, ...kind.changes[0] };
    answers.neverArrive = true;
    await expect(kind.save(ann, edited, opened)).rejects.toThrow('timeout');
    answers.neverArrive = false;
    const texts = Object.keys(edited).filter((field) => typeof Object(kind.changes[0])[field] === 'string');
    await kind.save(bob, { ...opened, ...Object.fromEntries(texts.map((field) => [field, 'his'])) }, opened);
    await kind.save(ann, edited, opened);
    // Of a text with lines those of both stand.
    const counts = texts.map((field) => [field, expect.stringMatching(`${Object(edited)[field].split('\n').at(-1)}$`)]);
    expect(await kind.read(opened.id)).toMatchObject({
      ...withoutEmpty(kind.changes[0]),
      ...Object.fromEntries(counts),
    });
  },
);

test.each(kinds.filter(([, { remove }]) => remove))(
  'whoever saves %s that somebody has deleted hears of it',
  async (name, kind) => {
    const record = { ...kind.record, id: `${idOf(name)}-gone` };
    await kind.save(ann, record, null);
    await kind.remove?.(bob, record);
    const left = await kind.read(record.id);
    for (const change of kind.changes) {
      const failure = await kind.save(ann, { ...record, ...change }, record).catch((error: unknown) => error);
      expect(isDeletedMeanwhile(failure)).toBe(true);
    }
    expect(await kind.read(record.id)).toEqual(left);
  },
);

test('what Bob deletes between the reading and the writing of a save stays deleted', async () => {
  await Promise.all(
    kinds.map(async ([name, kind]) => {
      if (!kind.remove) return;
      const record = { ...kind.record, id: `${idOf(name)}-between` };
      await kind.save(bob, record, null);
      const saved = kind.save(ann, { ...record, ...kind.changes[0] }, record).catch(() => undefined);
      await pause(200);
      await kind.remove(bob, record);
      const left = await kind.read(record.id);
      await saved;
      expect([name, await kind.read(record.id)]).toEqual([name, left]);
    }),
  );
});

test('what others have written stands, also when they came first six times in a row', async () => {
  const tasks: string[] = [];
  await saveJob(bob, { ...job, id: 'busy', name: 'Roof' }, null);
  await ann.inTurn(pin, ['jobs/busy'], 'busy', async (turn) => {
    const seen = [...tasks];
    if (seen.length < 6) {
      tasks.push(`his ${seen.length}`);
      await bob.dispatch(bob.updateJob('busy', { tasks }, { tasks: seen }));
    }
    await turn.write({ [`Jobs/${pin}/busy/tasks`]: [...seen, 'hers'] });
  });
  expect((await readJob('busy')).tasks).toEqual([...tasks, 'hers']);
});

test('a press that has hung for long leaves alone what Bob has done meanwhile', async () => {
  onTestFinished(() => void vi.useRealTimers());
  await saveJob(bob, { ...job, id: 'late', name: 'Roof' }, null);
  const remove = ann.saveCommand(pin, 'jobs/late', [], async (turn) => {
    await bob.dispatch(bob.updateJob('late', { name: 'Roofs' }, { name: 'Roof' }));
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 9000 });
    await turn.write({ [`Jobs/${pin}/late`]: null });
  });
  await expect(remove).rejects.toThrow('timeout');
  expect(await readJob('late')).toMatchObject({ name: 'Roofs' });
});

test('a tick stands when somebody saves the list in another order meanwhile', async () => {
  const [first, second] = [
    { id: 'sweep', text: 'Sweep' },
    { id: 'lock', text: 'Lock' },
  ];
  await Promise.all(
    [0, 100, 200, 300, 400, 500, 600].map(async (ms) => {
      const opened = { ...job, id: `ticked-${ms}`, name: 'Roof', notes: [first, second] } as Job;
      await saveJob(bob, opened, null);
      const saved = saveJob(ann, { ...opened, notes: [second, first] } as Job, opened);
      await pause(ms);
      await Promise.all([saved, bob.dispatch(bob.completeJobNote(opened, first))]);
      expect((await readJob(opened.id)).notes).toEqual([second, { ...first, isMarked: true, completedBy: bob.id }]);
    }),
  );
});

test('a press without a connection is no try: the next one counts, whatever Bob has done meanwhile', async () => {
  const opened = { ...task, id: 'offline' };
  const edited = { ...opened, title: 'Paint walls' };
  await ann.addWorkDayTask(pin, opened, null);
  vi.stubGlobal('navigator', { onLine: false });
  await expect(ann.addWorkDayTask(pin, edited, opened)).rejects.toThrow('offline');
  vi.unstubAllGlobals();
  await bob.addWorkDayTask(pin, { ...opened, title: 'Paint doors' }, opened);
  await ann.addWorkDayTask(pin, edited, opened);
  expect(await inFirestore(`CompanyWorkDayTasks/${pin}/WorkDayTasks/offline`)).toMatchObject({ title: 'Paint walls' });
});

test('a try that Ann has given up takes nothing back when she opens the record again', async () => {
  const first = { ...task, id: 'given-up' };
  await ann.addWorkDayTask(pin, first, null);
  answers.areLost = true;
  await expect(ann.addWorkDayTask(pin, { ...first, title: 'Paint walls' }, first)).rejects.toThrow('timeout');
  answers.areLost = false;
  const opened = { ...first, title: 'Paint doors' };
  await bob.addWorkDayTask(pin, opened, { ...first, title: 'Paint walls' });

  await bob.addWorkDayTask(pin, { ...opened, title: 'Paint floors' }, opened);
  await ann.addWorkDayTask(pin, { ...opened, color: 'blue' }, opened);
  const both = { title: 'Paint floors', color: 'blue' };
  expect(await inFirestore(`CompanyWorkDayTasks/${pin}/WorkDayTasks/given-up`)).toMatchObject(both);
});

test('a holiday that Ann made without an answer and Bob deleted can be made anew in another form', async () => {
  const holiday: Holiday = { date: '2026-12-25', title: 'Christmas', percentIncrease: 2 };
  const opening = { ...holiday, title: '' };
  answers.areLost = true;
  await expect(ann.dispatch(ann.createHoliday(holiday, null, opening))).rejects.toThrow('timeout');
  answers.areLost = false;
  await bob.dispatch(bob.deleteHoliday(holiday));
  await ann.dispatch(ann.createHoliday(holiday, null, { ...opening }));
  expect(await inFirestore(`CompanyHolidays/${pin}/Holidays/${holiday.date}`)).toMatchObject(holiday);
});

test('a second press after a lost answer still tells that the day was paid before the first', async () => {
  const opened = { ...buildDefaultWorkDay(pin, 'eve', '2026-03-05', pin, { duration: HOUR_MS }), id: 'paid-meanwhile' };
  await ann.dispatch(ann.addWorkDay(opened));
  await bob.dispatch(bob.payWorkDays([opened], 'eve', { start: opened.date, end: opened.date }, true));
  const edited = { ...opened, duration: 2 * HOUR_MS };
  answers.areLost = true;
  await expect(ann.dispatch(ann.editWorkDay(edited, opened))).rejects.toThrow('timeout');
  answers.areLost = false;
  expect(await ann.dispatch(ann.editWorkDay(edited, opened))).toMatchObject({ needsPayCheck: true });
});

test('a second press after a lost answer still tells what Bob had corrected before the first', async () => {
  const opened = { ...buildDefaultWorkDay(pin, 'eve', '2026-03-06', pin, { duration: HOUR_MS }), id: 'corrected' };
  await ann.dispatch(ann.addWorkDay(opened));
  await bob.dispatch(bob.editWorkDay({ ...opened, duration: 3 * HOUR_MS }, opened));
  const edited = { ...opened, duration: 2 * HOUR_MS };
  answers.areLost = true;
  await expect(ann.dispatch(ann.editWorkDay(edited, opened))).rejects.toThrow('timeout');
  answers.areLost = false;
  const { correctedByBoth } = await ann.dispatch(ann.editWorkDay(edited, opened));
  expect(correctedByBoth).toMatchObject({ before: { duration: 3 * HOUR_MS }, after: { duration: 2 * HOUR_MS } });
});

test('what Ann takes back after a lost answer is taken back', async () => {
  const opened = { id: 'back', startDate: today, endDate: today, employeeIds: ['zoe'], address: 'Road 1' } as Schedule;
  await ann.dispatch(ann.addSchedule(opened));
  answers.areLost = true;
  const edited = { ...opened, employeeIds: ['zoe', 'eve'], address: 'Road 2' };
  await expect(ann.dispatch(ann.addSchedule(edited, opened))).rejects.toThrow('timeout');
  answers.areLost = false;
  await ann.dispatch(ann.addSchedule({ ...opened, jobId: 'roof' }, opened));
  const kept = { employeeIds: ['zoe'], address: 'Road 1', jobId: 'roof' };
  expect(await inDatabase(`Schedules/${pin}/back`)).toMatchObject(kept);
});

test("what Bob corrects of a client's details stays when Ann's invoice tries again after a lost answer", async () => {
  const opened = { ...client, id: 'typed', phoneNumber: '1' };
  const show = (record: Client) => ann.dispatch({ type: ActionTypes.CLIENTS_LOADED, clients: { [record.id]: record } });
  await ann.addClient(pin, opened, null);
  show(opened);
  const settings = DEFAULT_INVOICE_SETTINGS;
  const invoice: Invoice = {
    id: 'typed',
    client: opened.id,
    status: 'draft',
    createdAt: 1,
    createdBy: ann.id,
    settings,
  };
  const editor = ann.dispatch(ann.editInvoice(invoice));
  answers.areLost = true;
  editor.changeClient({ phoneNumber: '2' });
  await vi.waitFor(() => expect(editor.getState().problem).toBe('failed'));
  answers.areLost = false;

  const typed = { ...opened, phoneNumber: '2' };
  await bob.addClient(pin, { ...typed, phoneNumber: '3' }, typed);
  show({ ...typed, phoneNumber: '3' });
  await editor.save();
  expect(await inFirestore(`CompanyClients/${pin}/Clients/typed`)).toMatchObject({ phoneNumber: '3' });
});

test.each([
  ['a member', () => bob.id],
  ['the owner', () => ann.id],
])('a wage of %s that is taken back after a lost answer is taken back', async (_, idOf) => {
  const opened = { id: idOf(), name: 'Kim', wage: '18' };
  answers.areLost = true;
  await expect(ann.dispatch(ann.editProfile({ ...opened, wage: '81' }, opened))).rejects.toThrow('timeout');
  answers.areLost = false;
  await ann.dispatch(ann.editProfile(opened, opened));
  expect(await inDatabase(`Wages/${pin}/${opened.id}`)).toBe('18');
});

test.each<[string, (office: Office, value: string, opened: object) => Promise<void>, string]>([
  [
    'the name of the company',
    ({ dispatch, saveSettings }, name, opened) => dispatch(saveSettings(editSettings(opened, { name }))),
    `Companies/${pin}/name`,
  ],
  [
    'a wage',
    ({ dispatch, editProfile }, wage, opened) =>
      dispatch(editProfile({ id: bob.id, name: 'Bob', wage }, { id: bob.id, name: 'Bob', wage: '1' }, opened)),
    `Wages/${pin}/${bob.id}`,
  ],
])('%s that Bob set back after a lost answer stays so until Ann chooses anew', async (_, save, path) => {
  await save(ann, '1', {});
  const opened = {};
  answers.areLost = true;
  await expect(save(ann, '2', opened)).rejects.toThrow('timeout');
  answers.areLost = false;
  await stored.database.ref(path).set('1');
  await save(ann, '2', opened);
  expect(await inDatabase(path)).toBe('1');
  await save(ann, '2', {});
  expect(await inDatabase(path)).toBe('2');
});
