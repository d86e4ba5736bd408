/*
 * Deletes a company in two stages. closeCompany ends the rights in one write and queues the PIN
 * under Deletions; the creation of that entry starts deleteData, which clears the Realtime
 * Database, Firestore and the files in small steps. The queue entry goes last, so a run that
 * breaks off is taken up by the schedule and simply deletes what is left. deleteResults also
 * serves the deletion of single accounts.
 */
import type { DocumentReference, Query } from 'firebase-admin/firestore';
import { onValueCreated } from 'firebase-functions/database';
import { onSchedule } from 'firebase-functions/scheduler';
import type { Company } from '@/domain/records/company';
import type { Employee } from '@/domain/records/people';
import { isKey } from '../shared/callers';
import { URGENT } from '../shared/events';
import { database, firestore } from '../shared/firebase';
import { deleteFilesIn, deleteFolder } from './files';
import { syncCompany } from './membership';
import { readRecord } from './records';

/** What a company has below its PIN. What is worked out from other records comes after them. */
export const TREES = [
  'Companies',
  'CompaniesUsers',
  'Wages',
  'Roles',
  'Jobs',
  'JobDetails',
  'Schedules',
  'WorkDaysMaster',
  'WorkDays',
  'WorkDaysJob',
  'WorkDayTimers',
  'Turns',
  'PayMarks',
  'ScheduleDates',
  'RecordedDates',
  'Analytics',
  'TotalsChanges',
  'WorkDayStamps',
];
/**
 * Each of these Firestore collections has a document with the PIN as its id, and most of the work
 * lies in the collections below that document.
 */
export const DOCUMENTS = [
  'CompanyMembers',
  'CompanyClients',
  'CompanyFileFolders',
  'CompanyFiles',
  'StorageUsed',
  'CompanyWorkDayTasks',
  'CompanyTaskGroups',
  'CompanyHolidays',
  'TimeOff',
  'Chats',
  'Bulletin',
  'Announcements',
  'PushSettings',
  'CompanyInvoices',
  'CompanyOnboardingChecklist',
  'CompanyEmailInvites',
  'CacheData',
];
/** Their documents have collections of their own. */
const NESTED = ['Chat', 'Balances'];

/**
 * Closes a company: with its record and its members every right ends at once. The rest is long and goes from a queue,
 * which a crash cannot empty.
 */
export async function closeCompany({ pin, owner, logo = null }: Company): Promise<void> {
  // Read before the update, which removes this list.
  const employees = (await readRecord<Record<string, Employee>>(`CompaniesUsers/${pin}`)) ?? {};
  const members = Object.keys(employees);
  // Those still pending or already gone get no notice of the closing, but they do count among the
  // people below.
  const told = members.filter((id) => !employees[id]?.pending && !employees[id]?.leftAt);
  const people = Object.fromEntries([owner, ...members].map((id) => [id, true]));
  // One update, so it applies as a whole: the company cannot vanish without its entry in the
  // queue, nor be queued while its members keep their places.
  await database.ref().update({
    [`Deletions/${pin}`]: { since: Date.now(), logo, people },
    [`Companies/${pin}`]: null,
    [`CompaniesUsers/${pin}`]: null,
    [`UsersCompanies/${pin}/pins/${pin}`]: null,
    ...Object.fromEntries(members.flatMap((id) => placesOf(id, pin)).map((path) => [path, null])),
    ...Object.fromEntries(told.map((id) => [`ClosedCompanies/${id}`, Date.now()])),
  });
  // Has to follow the update, because before it the company and its members are still on record.
  await syncCompany(pin);
}

/**
 * Covers present, former and pending members alike. As FormerMembers is cleared here too,
 * deleteData must know these people from the queue entry.
 */
const placesOf = (id: string, pin: string) => [
  `UsersCompanies/${id}/pins/${pin}`,
  `FormerMembers/${id}/${pin}`,
  `MembershipGaps/${id}/${pin}`,
  `PendingEmployees/${id}`,
  `UsedPins/${id}/${pin}`,
];

/**
 * Keeps what deleteData can no longer look up, since the company's record and its member list are
 * gone by then.
 */
interface Deletion {
  logo?: string;
  /** Everybody who was in the company, by id. */
  people: Record<string, true>;
}

/**
 * Fires only when an entry is created, so a run that fails or passes its 540 seconds is left to
 * the schedule below.
 */
export const deletionQueued = onValueCreated(
  { ref: '/Deletions/{pin}', timeoutSeconds: 540, ...URGENT },
  ({ params: { pin } }) => deleteData(pin),
);

/** Takes up what broke off. */
export const continueDeletions = onSchedule({ schedule: 'every 5 minutes', timeoutSeconds: 540 }, async () => {
  for (const pin of Object.keys((await readRecord<object>('Deletions')) ?? {})) await deleteData(pin);
});

async function deleteData(pin: string): Promise<void> {
  const queued = await readRecord<Deletion>(`Deletions/${pin}`);
  // Another run may have finished this PIN in the meantime.
  if (!queued) return;
  // Decides by the uploader whether a file belongs to the company, so a record that names a
  // stranger's file does not delete it. The id is checked with isKey before it becomes part of a
  // path. The second lookup finds people who left and were no longer in the member list at the
  // closing.
  const isOurs = async (uid: string) =>
    Object.hasOwn(queued.people, uid) || (isKey(uid) && (await readRecord(`FormerMembers/${uid}/${pin}`)) !== null);
  const deleteFiles: DeleteFiles = (records) => deleteFilesIn(records, isOurs);
  // The entry itself is passed as a record because it carries the logo.
  await deleteFiles([queued]);
  for (const tree of TREES) await deleteChildren(`${tree}/${pin}`, deleteFiles);
  for (const name of DOCUMENTS) await deleteDocument(firestore.doc(`${name}/${pin}`), deleteFiles);
  await deleteResults(firestore.collection('Notifications').where('company', '==', pin));
  await deleteResults(firestore.collection('CompanyInviteLinks').where('pin', '==', pin));
  await deleteResults(firestore.collection('Outbox').where('data.companyPin', '==', pin));
  await deleteFolder(`CompanyFiles/${pin}/`);
  // Only after all other steps: removed earlier, a failure would leave data that no later run
  // looks for.
  await database.ref(`Deletions/${pin}`).remove();
}

/** Takes the files along that records name. */
type DeleteFiles = (records: object[]) => Promise<void>;

const AT_ONCE = 200;

/** In steps, because years of work days are too much for one. */
async function deleteChildren(path: string, deleteFiles: DeleteFiles): Promise<void> {
  for (;;) {
    // Reads from the start each time, as the children of the last round are gone. The value is
    // null once none are left, which ends the loop.
    const children = (await database.ref(path).orderByKey().limitToFirst(AT_ONCE).get()).val();
    if (children === null) return;
    // Files go before the records that name them. If it breaks off in between, the next run still
    // finds the names.
    await deleteFiles([children]);
    await database.ref(path).update(Object.fromEntries(Object.keys(children).map((key) => [key, null])));
  }
}

async function deleteDocument(document: DocumentReference, deleteFiles: DeleteFiles): Promise<void> {
  // Firestore keeps the collections below a document when it is deleted, so they have to be
  // emptied first.
  for (const collection of await document.listCollections()) {
    if (NESTED.includes(collection.id)) {
      // For Chats/{pin}/Chat/chat-c this goes down to chat-c and empties its Messages before
      // chat-c is deleted.
      for (const parent of await collection.listDocuments()) await deleteDocument(parent, deleteFiles);
    }
    await deleteResults(collection, deleteFiles);
  }
  await document.delete();
}

/**
 * Deletes all that the query finds, 200 at a time, until a read comes back empty. Without
 * deleteFiles, files that the documents name stay.
 */
export async function deleteResults(query: Query, deleteFiles?: DeleteFiles): Promise<void> {
  for (;;) {
    const { docs } = await query.limit(AT_ONCE).get();
    if (docs.length === 0) return;
    await deleteFiles?.(docs.map((document) => document.data()));
    const batch = firestore.batch();
    for (const { ref } of docs) batch.delete(ref);
    await batch.commit();
  }
}
