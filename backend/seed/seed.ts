import { DEFAULT_OVERTIME_SETTINGS, DEFAULT_PAID_BREAKS_SETTINGS } from '@/domain/company/defaults';
import { dayOf, parseTime } from '@/domain/dates/dates';
import type { Company } from '@/domain/records/company';
import type { Holiday } from '@/domain/records/holiday';
import { syncCompany } from '../functions/companies/membership';
import { readCompany } from '../functions/companies/records';
import { accounts, database, firestore, isFailure } from '../functions/shared/firebase';
import { makeChats } from './chats';
import { makeFiles } from './files';
import { lastPayPeriod, makeWorkDays, workDayRecords } from './hours';
import { invoiceSettings, makeInvoices } from './invoices';
import { INVITED, laidOff, members, OWNER, PASSWORD, pending, roles } from './people';
import { makeHolidays, makePolicies, makeRequests, makeSchedules } from './plans';
import { uploadPicture } from './uploads';
import { clients, jobs, taskGroups, tasks } from './work';

const PIN = OWNER.uid;

/** Fills in the demo company. What is there already stays as it is. */
export async function seed(): Promise<void> {
  refuseCloud();
  const people = members.map(({ employee: { id, name }, email }) => ({ uid: id, name, email }));
  await Promise.all([OWNER, ...people].map(addAccount));
  await addDocuments(`CompanyClients/${PIN}/Clients`, clients);
  await addDocuments(`CompanyWorkDayTasks/${PIN}/WorkDayTasks`, tasks);
  await addDocuments(`CompanyTaskGroups/${PIN}/TaskGroups`, taskGroups);
  if (!(await readCompany(PIN))) await addCompany();
  await syncCompany(PIN);
  if (!(await database.ref(`WorkDays/${PIN}`).limitToFirst(1).get()).exists()) await addTime();
  if (!(await firestore.doc(`Bulletin/${PIN}`).get()).exists) await setAll(await makeChats(PIN, Date.now()));
  if (!(await firestore.doc(`StorageUsed/${PIN}`).get()).exists) await setAll(await makeFiles(PIN, Date.now()));
}

async function addCompany(): Promise<void> {
  const { uri, type, width, height } = await uploadPicture('Media', 'roof-plan.png');
  const pictured = jobs.map((job) => ({
    ...job,
    notes:
      job.notes?.map((note) =>
        note.id === 'demo-wharf-3' ? { ...note, media: [{ id: 'demo-plan', uri, type, width, height }] } : note,
      ) ?? [],
  }));
  // The owner's notices then come of the hours, as they do in use.
  await firestore
    .doc(`PushSettings/${PIN}`)
    .set({ clockIn: [OWNER.uid], notes: [OWNER.uid], taskCompleted: [OWNER.uid] });
  // All at once: whoever has joined by a PIN since then must not be waited for again.
  await database.ref().update({ ...records(), [`Jobs/${PIN}`]: byId(pictured) });
  await firestore.doc(`CompanyEmailInvites/${PIN}`).set({ emails: [INVITED] });
}

async function setAll(documents: Record<string, object>): Promise<void> {
  const batch = firestore.batch();
  for (const [path, record] of Object.entries(documents)) batch.set(firestore.doc(path), record);
  await batch.commit();
}

async function addInvoices(): Promise<void> {
  await addDocuments(`CompanyInvoices/${PIN}/Invoices`, makeInvoices(Date.now()));
  await firestore.doc(`InvoiceSettings/${OWNER.uid}`).set(invoiceSettings);
}

/** What people have done lately, what they are planned for and when they are away. */
async function addTime(): Promise<void> {
  const now = parseTime(new Date());
  const stored = await readCompany(PIN);
  if (!now || !stored) return;
  const period = lastPayPeriod(stored, dayOf(now));
  const [holidays, requests] = [makeHolidays(now, period), makeRequests(now, period)];
  await addDocuments(`CompanyHolidays/${PIN}/Holidays`, holidays);
  await addDocuments(`TimeOff/${PIN}/Policies`, makePolicies(now));
  await addDocuments(`TimeOff/${PIN}/Requests`, requests);
  await addInvoices();
  const isOff = (uid: string, day: string) =>
    holidays.some(({ date }) => date === day) ||
    requests.some(({ submittedBy, days }) => submittedBy === uid && days.includes(day));
  await database.ref().update({
    [`Schedules/${PIN}`]: byId(makeSchedules(now)),
    ...workDayRecords(PIN, makeWorkDays(stored, now, isOff)),
  });
}

/** Made-up people with a known password must not get into a real project. */
function refuseCloud(): void {
  const { FIREBASE_AUTH_EMULATOR_HOST, FIREBASE_DATABASE_EMULATOR_HOST, FIRESTORE_EMULATOR_HOST } = process.env;
  const services = [FIREBASE_AUTH_EMULATOR_HOST, FIREBASE_DATABASE_EMULATOR_HOST, FIRESTORE_EMULATOR_HOST];
  if (!services.every((host) => host?.startsWith('127.0.0.1:'))) {
    throw new Error('The demo company is only for a server on this machine.');
  }
}

async function addAccount({ uid, name, email }: Record<'uid' | 'name' | 'email', string>): Promise<void> {
  try {
    await accounts.getUser(uid);
  } catch (error) {
    if (!isFailure(error, 'auth/user-not-found')) throw error;
    await accounts.createUser({ uid, email, displayName: name, password: PASSWORD, emailVerified: true });
  }
}

async function addDocuments(path: string, records: readonly ({ id: string } | Holiday)[]): Promise<void> {
  for (const record of records) {
    const document = firestore.doc(`${path}/${'id' in record ? record.id : record.date}`);
    if (!(await document.get()).exists) await document.set(record);
  }
}

function records(): Record<string, unknown> {
  const people = [...[...members, laidOff].map(({ employee }) => employee), ...pending];
  const wages = [...members, laidOff].map(({ employee, wage }) => [employee.id, wage]);
  const now = new Date();
  return {
    [`Companies/${PIN}`]: company(now),
    [`CompaniesUsers/${PIN}`]: byId(people),
    [`Wages/${PIN}`]: { [PIN]: OWNER.wage, ...Object.fromEntries(wages) },
    [`Roles/${PIN}`]: byId(roles),
    [`Analytics/${PIN}`]: {
      pin: PIN,
      name: 'Northside Roofing',
      owner: PIN,
      initDate: now.toISOString(),
      lastActive: now.toISOString(),
      platform: 'web',
      usage: 0,
    },
    ...Object.fromEntries(pending.map(({ pin }) => [`PendingEmployees/${pin}`, { pin: PIN }])),
  };
}

const company = (now: Date): Company => ({
  pin: PIN,
  owner: PIN,
  email: OWNER.email,
  name: 'Northside Roofing',
  displayName: OWNER.name,
  color: OWNER.color,
  initDate: now.toISOString(),
  platform: 'web',
  version: '4',
  locale: 'US',
  region: 'US',
  currencyCode: 'USD',
  payPeriod: 'twiceMonthly',
  cutOffs: [15, 'LAST_DAY'],
  payPeriodDescription: 'Twice monthly: 15th and last day',
  timeFormatOption: 'DETAIL',
  clockOutReminder: true,
  showBreakTimes: true,
  splitOvernightShifts: true,
  openJobAccess: true,
  overtimeSettings: { ...DEFAULT_OVERTIME_SETTINGS, enabled: true },
  paidBreaks: DEFAULT_PAID_BREAKS_SETTINGS,
  premiumsWithOvertime: true,
  premiumsWithStat: true,
  features: { scheduling: true },
});

const byId = <Item extends { id: string }>(items: readonly Item[]) =>
  Object.fromEntries(items.map((item) => [item.id, item]));
