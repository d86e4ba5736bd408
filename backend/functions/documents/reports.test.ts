import { parse } from 'csv-parse/sync';
import { vi } from 'vitest';
import { addDays, HOUR_MS } from '@/domain/dates/dates';
import { formatDocumentMoney } from '@/domain/pay/money';
import type { WorkDay } from '@/domain/records/workDay';
import { formatHours } from '@/domain/utils/format';
import type { Client } from '../../embeddedFirebase/suite/types';
import { found, join } from '../companies/testCompany';
import { startTestServer } from '../shared/testServer';
import { post, readPdf } from './testDocuments';

const server = await startTestServer();
afterAll(server.stop);
afterEach(() => vi.unstubAllEnvs());
const { accounts, database, firestore } = await import('../shared/firebase');
const { calculateTotals } = await import('../totals/calculate');

const { owner, pin } = await found(server.connect);
const [ann, admin, stranger] = [
  await join(server.connect, owner),
  await join(server.connect, owner),
  await server.connect(),
];
for (const { uid } of [owner, ann, admin]) await accounts.updateUser(uid, { emailVerified: true });
const ANN = '=Nguyễn "Ann", Jr';

function workDay(employeeID: string, day: string, fields: Partial<WorkDay> = {}): WorkDay {
  const at = (time: string) => `${day}T${time}:00-05:00`;
  return {
    id: `${day}-${employeeID}`,
    employeeID,
    date: day,
    queryDate: day,
    duration: 9.5 * HOUR_MS,
    startTime: at('07:00'),
    endTime: at('17:00'),
    lunchTime: '30',
    jobId: 'roof',
    tasks: [{ id: 'run', taskId: 'tiles', duration: 2 * HOUR_MS, startTime: at('07:00'), endTime: at('09:00') }],
    ...fields,
  };
}

beforeAll(async () => {
  // From Monday 26 February: the range begins on the Friday of that week.
  const days = Array.from({ length: 33 }, (_, index) => addDays('2024-02-26', index));
  const workDays = [
    ...days.map((day) => workDay(ann.uid, day)),
    workDay(pin, '2024-03-05', { jobId: null, tasks: null, notes: 'Rain,\n"again"' }),
  ];
  await database.ref().update({
    [`Companies/${pin}/displayName`]: 'Boss',
    [`Companies/${pin}/payPeriod`]: 'monthly',
    [`Companies/${pin}/overtimeSettings`]: { enabled: true, type: 'weekly', cutOffHours: 40, percentIncrease: 1.5 },
    [`CompaniesUsers/${pin}/${ann.uid}/name`]: ANN,
    [`CompaniesUsers/${pin}/${ann.uid}/roleId`]: 'crew',
    [`CompaniesUsers/${pin}/${admin.uid}/isAdmin`]: true,
    [`CompaniesUsers/${pin}/${admin.uid}/access`]: { wages: false },
    [`Wages/${pin}/${ann.uid}`]: '20.15',
    [`Jobs/${pin}/roof`]: { id: 'roof', name: 'Roof' },
    ...Object.fromEntries(
      workDays.flatMap((record) => [
        [`WorkDaysMaster/${pin}/${record.id}`, record],
        [`WorkDays/${pin}/${record.employeeID}/${record.id}`, { queryDate: record.queryDate }],
        [`WorkDaysJob/${pin}/${record.jobId ?? 'none'}/${record.id}`, { queryDate: record.queryDate }],
      ]),
    ),
  });
  await firestore.doc(`CompanyWorkDayTasks/${pin}/WorkDayTasks/tiles`).set({ id: 'tiles', title: 'Tiles' });
  const statPay = [{ employeeId: ann.uid, hours: '8' }];
  await firestore
    .doc(`CompanyHolidays/${pin}/Holidays/2024-03-29`)
    .set({ date: '2024-03-29', percentIncrease: 2, statPay });
  // Booked before its policy was deleted.
  await firestore.doc(`TimeOff/${pin}/Balances/${ann.uid}/History/r-taken`).set({ type: 'request', balance: -0.5 });
  await firestore.doc(`TimeOff/${pin}/Requests/r`).set({
    id: 'r',
    policy: 'gone',
    submittedBy: ann.uid,
    approvedBy: pin,
    startDate: '2024-03-30',
    endDate: '2024-03-30',
    days: ['2024-03-30'],
    timeUnit: 'hours',
    dailyBalance: { '2024-03-30': { paid: 0.5 } },
  });
  await server.idle();
}, 60_000);

const march = { companyPin: pin, start: '2024-03-01', end: '2024-03-31' };

const ask = (person: Client | null, fields: object = {}) =>
  post(server.url, person?.auth ?? null, 'workDays/exportPayPeriod', {
    ...march,
    email: 'books+pay@example.com',
    date: '04/02/2024',
    format: 'csv',
    ...fields,
  });

/** The rows under each title, read by a parser that forgives nothing. */
function readSections(file: Buffer): Record<string, string[][]> {
  const sections: string[][][] = [[]];
  for (const row of parse(file, { bom: true })) {
    if (row.some(Boolean)) sections.at(-1)?.push(row.filter(Boolean));
    else sections.push([]);
  }
  return Object.fromEntries(sections.map(([title = [], ...rows]) => [title[0], rows]));
}

test.each([
  ['everybody', {}, {}],
  ['a job', { jobIds: ['roof'] }, { job: 'roof' }],
  ['a person, whatever role is chosen,', { employeeIds: [ann.uid], roleId: 'office' }, { employee: ann.uid }],
  ['a role', { roleId: 'crew' }, { role: 'crew' }],
])('both files of %s have the totals of the planner', async (_, filter, scope) => {
  const { totals } = (await calculateTotals({ ...march, role: null, job: null, employee: null, ...scope })) ?? {};
  const { regularDuration, overtimeDuration, statWorkedDuration, timeOffPaidDuration, duration } = totals ?? {};
  const hours = [regularDuration, overtimeDuration, statWorkedDuration, timeOffPaidDuration, duration];
  const expected = [
    'Total',
    ...hours.map((sum) => formatHours(sum, 'hoursMinutes')),
    ...[totals?.timeOffCost, totals?.cost].map((sum) => formatDocumentMoney(sum, 'USD')),
  ];
  expect(overtimeDuration).toBeGreaterThan(0);
  expect(readSections((await ask(owner, filter)).file)['Employee Summary']?.at(-1)).toEqual(
    expected.toSpliced(1, 0, ' '),
  );
  expect(readPdf((await ask(owner, { ...filter, format: 'pdf' })).file)[0]?.join('|')).toContain(expected.join('|'));
});

test('a CSV file reads back cell for cell in the chosen layout, and is mailed', async () => {
  const customSettings = {
    formatting: { timeFormat: 'hours' },
    ratesSummary: { enabled: false },
    detailedBreakdown: { include: { notes: true, overtimeHours: false, regularHours: false, statHours: false } },
  };
  const { file, name, type, data } = await ask(owner, { customSettings });
  const sections = readSections(file);
  const ann = `'${ANN}`;
  expect(sections).toEqual({
    'Timesheet report': [
      ['Period', 'Mar 1 – Mar 31, 2024'],
      ['Includes', 'All employees', 'All jobs', 'All roles'],
      ['Created', 'Apr 2, 2024'],
    ],
    'Employee Summary': expect.any(Array),
    'Work Distribution': [
      ['Employee', 'Job', 'Task', 'Hrs', 'Share'],
      [ann, 'Roof', '--', '217.50', '79%'],
      [ann, 'Roof', 'Tiles', '58.00', '21%'],
      ['Boss', '--', '--', '9.50', '100%'],
    ],
    Jobs: [expect.any(Array), expect.arrayContaining(['Roof', '275.50'])],
    'Work Day Tasks': [expect.any(Array), expect.arrayContaining(['Tiles', ann, '58.00'])],
    'Time Off': [expect.any(Array), ['Time off', ann, '0.00', '0.50', '$10.08']],
    'Holiday Stat Pay': [expect.any(Array), ['03/29/2024', 'Holiday', ann, '$161.20']],
    'Detailed Workday Breakdown': expect.arrayContaining([
      ['Date', 'Name', 'Rate', 'Job', 'Task', 'Total Hrs', 'Total Pay', 'Notes'],
      ['03/05/2024', 'Boss', '$50.00', '--', '--', '9.50', '$475.00', 'Rain,\n"again"'],
    ]),
  });
  expect(name).toBe('Timesheets-2024-03-01-to-2024-03-31-Acme.csv');
  expect((await server.messages())[0]).toMatchObject({ to: 'books+pay@example.com', files: [{ name, type, data }] });
});

test.each([
  ['a person', { employeeIds: [ann.uid] }, '=Nguyễn "Ann", Jr', 'Nguyễn-Ann-Jr'],
  ['a job', { jobIds: ['long'] }, '屋根: '.repeat(15), '屋根-屋根-屋根-屋根-屋根-屋根-屋根-屋根-屋'],
  ['a role', { roleId: 'crew' }, 'Crew/Night', 'Crew-Night'],
  ['two people', { employeeIds: [ann.uid, pin] }, '', ''],
])('a report of %s is called so', async (_, choice, subject, fileName) => {
  await database.ref().update({
    [`Jobs/${pin}/long`]: { id: 'long', name: '屋根: '.repeat(30) },
    [`Roles/${pin}/crew`]: { id: 'crew', title: 'Crew/Night' },
  });
  const { name } = await ask(owner, choice);
  expect(name).toBe(`Timesheets${fileName && `-${fileName}`}-2024-03-01-to-2024-03-31-Acme.csv`);
  expect((await server.messages())[0]).toMatchObject({
    subject: `Timesheet report${subject && ` of ${subject}`} for Mar 1 – Mar 31, 2024: Acme`,
  });
});

test('a PDF carries every row over its pages, and no pay that the layout leaves out', async () => {
  const customSettings = {
    employeeSummary: { enabled: false },
    jobSummary: { enabled: false },
    tasksSummary: { enabled: false },
    timeOffSummary: { enabled: false },
    statPaySummary: { enabled: false },
    ratesSummary: { enabled: false },
    detailedBreakdown: { include: { wage: false, totalPay: false } },
  };
  const pages = readPdf((await ask(owner, { format: 'pdf', customSettings })).file);
  expect(pages.flat().filter((text) => /^03\/\d\d\/2024$/.test(text))).toHaveLength(29 * 2 + 1);
  expect(pages.flat()).toContain(ANN);
  expect(pages[1]?.slice(0, 3)).toEqual(['Detailed Workday Breakdown', 'continued', 'Date']);
  expect(pages.join()).not.toContain('$');
});

test('a report counts a work day with gaps in its lists, leaves out one that cannot be read, and says so', async () => {
  const log = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const [gaps, broken] = [workDay(pin, '2024-05-06'), workDay(pin, '2024-05-07')];
  const [run, note] = [gaps.tasks?.[0], { id: 'n', text: 'Rain' }];
  await database.ref(`WorkDaysMaster/${pin}`).update({
    [gaps.id]: { ...gaps, tasks: { 0: run, 2: run }, notes: { 0: note, 50: note } },
    [broken.id]: { ...broken, tasks: 'x' },
  });
  const may = { start: '2024-05-01', end: '2024-05-31' };
  const { file } = await ask(owner, { ...may, customSettings: { detailedBreakdown: { include: { notes: true } } } });
  const sections = readSections(file);
  expect(sections['Timesheet report']?.[1]).toContain('1 unreadable, left out');
  expect(sections['Employee Summary']?.[1]).toContain('$475.00');
  expect(readPdf((await ask(owner, { ...may, format: 'pdf' })).file)[0]).toContain('1 unreadable, left out');
  log.mockRestore();
});

test.each([
  ['everybody', {}, ['2 clocks running']],
  ['a person', { employeeIds: [ann.uid] }, ['1 clock running']],
  ['a job', { jobIds: ['shed'] }, []],
  ['the day before', { start: '2024-08-01', end: '2024-08-01' }, []],
])('a report of %s names the clocks that still run', async (_, choice, notes) => {
  const day = '2024-08-02';
  for (const uid of [ann.uid, pin]) {
    const running = { startDate: `${day}T07:00:00-05:00`, endTime: null, duration: 0, lunchTime: null, tasks: null };
    const record = workDay(uid, day, running);
    await database.ref().update({
      [`WorkDaysMaster/${pin}/${record.id}`]: record,
      [`WorkDays/${pin}/${uid}/${record.id}`]: { queryDate: day },
    });
  }
  const { file } = await ask(owner, { start: day, end: day, format: 'pdf', ...choice });
  expect(readPdf(file)[0]?.filter((text) => text.includes('running'))).toEqual(notes);
});

test('an unpaid break between two tasks has no row of its own', async () => {
  const day = '2024-07-01';
  const run = (id: string, start: string, end: string, hours: number) => ({
    id,
    taskId: 'tiles',
    duration: hours * HOUR_MS,
    startTime: `${day}T${start}:00-05:00`,
    endTime: `${day}T${end}:00-05:00`,
  });
  const record = workDay(pin, day, {
    duration: 9 * HOUR_MS,
    lunchTime: '60',
    breaks: [{ startTime: `${day}T12:00:00-05:00`, endTime: `${day}T13:00:00-05:00`, duration: HOUR_MS }],
    tasks: [run('a', '07:00', '12:00', 5), run('c', '13:00', '17:00', 4)],
  });
  await database.ref(`WorkDaysMaster/${pin}/${record.id}`).set(record);
  const { file } = await ask(owner, { start: day, end: day });
  const [, ...rows] = readSections(file)['Detailed Workday Breakdown'] ?? [];
  expect(rows.map((row) => row.find((cell) => /^\d+:\d\d$/.test(cell)))).toEqual(['5:00', '4:00']);
});

test('a member without a name does not stop the report of the others', async () => {
  await database.ref(`CompaniesUsers/${pin}/${admin.uid}/name`).remove();
  const record = workDay(admin.uid, '2024-06-03');
  await database.ref(`WorkDaysMaster/${pin}/${record.id}`).set(record);
  const { file } = await ask(owner, { start: '2024-06-01', end: '2024-06-30' });
  expect(readSections(file)['Employee Summary']?.[1]).toContain('9:30');
});

test('without the right to wages a report is the own one', async () => {
  const names = async (person: Client) =>
    readSections((await ask(person)).file)['Employee Summary']?.map(([name]) => name);
  expect(await names(ann)).toEqual(['Name', `'${ANN}`, 'Total']);
  expect(await names(admin)).toBeUndefined();
});

test.each<[string, Client | null, object, number, string]>([
  ['no token', null, {}, 401, 'unauthenticated'],
  ['another company', stranger, {}, 403, 'permission-denied'],
  ["a colleague's hours", ann, { employeeIds: [ann.uid, pin] }, 403, 'permission-denied'],
  ['no right to wages', admin, { employeeIds: [ann.uid] }, 403, 'permission-denied'],
  ['an end before the start', owner, { end: '2024-02-29' }, 400, 'invalid-range'],
  ['years', owner, { end: '9999-12-31' }, 400, 'report-too-large'],
  ['two addresses', owner, { email: 'a@example.com,b@example.com' }, 400, 'invalid-email'],
  ['a path for an id', owner, { roleId: '../Wages' }, 400, 'invalid-roleId'],
  ['an unknown format', owner, { format: 'exe' }, 400, 'invalid-format'],
  ['a broken layout', owner, { customSettings: { jobSummary: { enabled: 'no' } } }, 400, 'invalid-customSettings'],
])('refused: %s', async (_, person, fields, status, error) => {
  expect(await ask(person, fields)).toMatchObject({ status, error });
});

test('a report whose mail does not go out is there all the same, and says so', async () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => undefined);
  vi.stubEnv('SMTP_URL', 'smtp://127.0.0.1:1');
  vi.stubEnv('MAIL_FROM', 'time@example.com');
  const { file, ...answer } = await ask(owner);
  expect(answer).toMatchObject({ status: 200, unsent: true });
  expect(readSections(file)).toHaveProperty('Employee Summary');
  logged.mockRestore();
});

test('once an address has had its mails of the hour, a report is still made, and says that it was not mailed', async () => {
  const carl = await join(server.connect, owner);
  const answers = [];
  for (let report = 0; report < 6; report++) answers.push(await ask(carl, { email: carl.email }));
  expect(answers.map(({ status }) => status)).toEqual([200, 200, 200, 200, 200, 200]);
  expect(answers[5]).toHaveProperty('unsent', true);
  expect(readSections(answers[5]?.file ?? Buffer.of())).toHaveProperty('Timesheet report');
  expect((await server.messages()).filter(({ to }) => to === carl.email)).toHaveLength(5);
});

test('who has asked a thousand times within the hour is refused', async () => {
  const person = await server.connect();
  expect(await ask(person)).toMatchObject({ status: 403 });
  const windows = Object.keys((await database.ref('Limits/calls').get()).val());
  await database.ref('Limits/calls').update(Object.fromEntries(windows.map((key) => [`${key}/count`, 1000])));
  expect(await ask(person)).toMatchObject({ status: 429 });
});
