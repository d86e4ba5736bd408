import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Claims, DatabaseQuery, Json, StoredDocument, StoredObject, Value } from '../embeddedFirebase/contracts';
import { databaseRules } from '../embeddedFirebase/rules/database';
import { firestoreRules } from '../embeddedFirebase/rules/firestore';
import { storageRules } from '../embeddedFirebase/rules/storage';

/** Everybody who may ask something of the company "boss", by letter; the last one is a developer of the maker. */
export const people = {
  O: 'outsider',
  L: 'leaver',
  E: 'employee',
  R: 'rights',
  A: 'admin',
  W: 'wages',
  B: 'boss',
  D: 'dev',
};
export type Person = keyof typeof people;

type Plain = string | number | boolean | null | Plain[] | { [name: string]: Plain };
type Filter = [field: string, op: 'EQUAL' | 'ARRAY_CONTAINS', value: Plain];

/** One request. "{me}" stands for the id of whoever makes it, "{now}" for the count of that moment, "{now-60}" of a minute ago. */
export type Request =
  | { kind: 'read'; path: string; query?: DatabaseQuery }
  | { kind: 'write'; changes: Record<string, Plain> }
  | { kind: 'get'; path: string }
  | { kind: 'list'; collection: string; filters: Filter[] }
  | { kind: 'commit'; writes: Record<string, { [field: string]: Plain } | null> }
  | {
      kind: 'object';
      method: 'get' | 'list' | 'create' | 'delete';
      name: string;
      type?: string;
      megabytes?: number;
      uploader?: string;
      /** Id of the file's record. */
      id?: string;
    };

/**
 * Who may do what, by the letters of `people`: outsider, laid-off admin, employee, employee with rights to clients
 * and invoices, admins without and with the right to wages, owner, developer. Everybody else is refused. The last
 * column leaves out the person whose own record it is.
 */
export type Row = [request: string, allowed: string, Request, except?: Person];

export const read = (path: string, query?: DatabaseQuery): Request => ({ kind: 'read', path, query });
export const write = (changes: Record<string, Plain>): Request => ({ kind: 'write', changes });
export const get = (path: string): Request => ({ kind: 'get', path });
export const list = (collection: string, ...filters: Filter[]): Request => ({ kind: 'list', collection, filters });
/** Fields are laid over the stored document; null deletes it. */
export const commit = (writes: Record<string, { [field: string]: Plain } | null>): Request => ({
  kind: 'commit',
  writes,
});
export const object = (
  method: 'get' | 'list' | 'create' | 'delete',
  name: string,
  type?: string,
  megabytes?: number,
  uploader?: string,
): Request => ({ kind: 'object', method, name, type, megabytes, uploader });
/** What the owner has uploaded for a file of a folder. */
export const content = (method: 'get' | 'delete', folderId: string, id: string): Request => ({
  kind: 'object',
  method,
  name: `CompanyFiles/boss/${folderId}/${id}-1`,
  uploader: people.B,
  id,
});

const folder = import.meta.dirname;
const database = databaseRules(readFileSync(join(folder, 'database.rules.json'), 'utf8'));
const firestore = firestoreRules(readFileSync(join(folder, 'firestore.rules'), 'utf8'));
const storage = storageRules(readFileSync(join(folder, 'storage.rules'), 'utf8'));

/** A request as somebody makes it now. */
export function requestOf(person: Person, generic: Request): Request {
  const countAt = (_: string, seconds = '0') => String((Date.now() + Number(seconds) * 1000) * 1000);
  const text = JSON.stringify(generic).replaceAll('{me}', people[person]);
  return JSON.parse(text.replaceAll(/"\{now(-\d+)?\}"/g, countAt));
}

export function allowed(person: Person, generic: Request): boolean {
  const uid = people[person];
  const request = requestOf(person, generic);
  const caller: Claims = {
    sub: uid,
    email: `${uid}@example.com`,
    auth_time: 0,
    iat: 0,
    exp: 0,
    ...(person === 'D' ? { developer: true } : {}),
    firebase: { sign_in_provider: 'password', identities: {} },
  };
  switch (request.kind) {
    case 'read':
      return database.read(request.path.split('/'), caller, request.query, stored);
    case 'write': {
      const changes = Object.entries(request.changes).map(([path, value]) => [path.split('/'), keyed(value)] as const);
      return database.write(changes, caller, stored, Date.now());
    }
    case 'get':
      return firestore.get(request.path, document(request.path), caller, document);
    case 'list': {
      const path = request.collection.split('/');
      const filters = request.filters.map(([fieldPath, op, value]) => ({
        fieldFilter: { field: { fieldPath }, op, value: toValue(value) },
      }));
      const query = { from: [{ collectionId: path.pop() }], where: { compositeFilter: { op: 'AND', filters } } };
      return firestore.list(path.join('/'), query, caller, document);
    }
    case 'commit': {
      const changes = Object.entries(request.writes).map(([path, fields]) => {
        const before = document(path);
        return { path, before, after: fields && toDocument(path, { ...documents[path], ...fields }) };
      });
      return firestore.write(changes, caller, document);
    }
    case 'object': {
      const { method, name, type = 'image/png', megabytes = 1, uploader = uid, id = 'new' } = request;
      const item: StoredObject = { name, size: megabytes * 1024 * 1024, contentType: type, metadata: { uploader, id } };
      const [before, next] = method === 'create' ? [null, item] : [item, null];
      return storage.allows(method, name, caller, { stored: before, next }, document);
    }
  }
}

const employee = (id: string, more: Record<string, Plain> = {}) => ({ id, name: id, ...more });
const jobs = {
  open: { id: 'open', name: 'Roof', notes: [{ id: 'note', text: 'Clean' }] },
  told: { id: 'told', name: 'Wall', details: 'Text' },
  secret: { id: 'secret', name: 'Cellar', privacyLevels: { notes: 'admin' } },
};
export const records = keyed({
  Companies: {
    boss: {
      pin: 'boss',
      owner: 'boss',
      name: 'Acme',
      adminIds: ['admin', 'wages'],
      employeeAccess: { clients: 'none' },
    },
    // Its jobs are open to all, its timesheets are not.
    shop: { pin: 'shop', owner: 'boss', name: 'Shop', openJobAccess: true, restrictTimesheetEditing: true },
  },
  CompaniesUsers: {
    shop: { employee: employee('employee') },
    boss: {
      employee: employee('employee'),
      rights: employee('rights', { access: { clients: 'edit', invoices: 'edit' } }),
      admin: employee('admin', { isAdmin: true, access: { wages: false } }),
      wages: employee('wages', { isAdmin: true }),
      leaver: employee('leaver', { isAdmin: true, deleted: true, pin: '111111' }),
      '482913': employee('482913', { pending: true, pin: '482913' }),
    },
  },
  Wages: { boss: { boss: '50', employee: '20', rights: '21', admin: '30', wages: '31' } },
  UsersCompanies: { employee: { pin: 'boss' }, leaver: { pins: {} } },
  FormerMembers: { leaver: { boss: { since: 5 } } },
  PendingEmployees: { '482913': { pin: 'boss' } },
  Jobs: { boss: jobs, shop: jobs },
  JobDetails: { boss: { secret: 'Text' }, shop: { secret: 'Text' } },
  Schedules: {
    boss: {
      early: {
        id: 'early',
        startDate: '2026-03-04',
        endDate: '2026-03-04',
        employeeIds: ['employee'],
        updatedAt: 3,
        instructions: [{ id: 'sweep', text: 'Sweep' }],
        changes: { '2026-03-04': { instructions: [{ id: 'lock', text: 'Lock' }] } },
      },
    },
  },
  WorkDaysMaster: {
    boss: {
      ofEmployee: { id: 'ofEmployee', employeeID: 'employee', queryDate: '2026-03-03', startDate: '8:00' },
      paid: {
        id: 'paid',
        employeeID: 'employee',
        queryDate: '2026-03-03',
        startTime: '8:00',
        breaks: [{ startTime: '12:00', endTime: '12:30' }],
        paid: '2026-03-06',
        ofOlderVersion: 'x',
        editHistory: [
          { employeeId: 'employee', timestamp: 1 },
          { employeeId: 'boss', timestamp: 2 },
        ],
      },
      ofRights: { id: 'ofRights', employeeID: 'rights', queryDate: '2026-03-04' },
    },
    shop: {
      running: { id: 'running', employeeID: 'employee', queryDate: '2026-03-03', startDate: '8:00' },
      over: { id: 'over', employeeID: 'employee', queryDate: '2026-03-03', endTime: '16:00' },
      paid: { id: 'paid', employeeID: 'employee', queryDate: '2026-03-03', endTime: '16:00', paid: '2026-03-06' },
    },
  },
  Turns: { boss: { employee: { count: 3 }, company: { count: 3 }, jobs: { open: { count: 3 } } } },
  WorkDayTimers: { boss: { employee: { id: 'ofEmployee', employeeID: 'employee', startDate: '8:00' } } },
});

const rights = (role: string, wages: boolean, clients: boolean, invoices: boolean) => ({
  role,
  wages,
  clients,
  invoices,
});
/** The line of an invoice that holds its number. */
export function numbered(value: string) {
  return { type: 'invoiceNumber', value };
}
/** A message of R that somebody else has read and reacted to. */
export const greeting = {
  id: 'hi',
  chatId: 'pair',
  senderId: 'rights',
  createdAt: 1,
  messageType: 'text',
  messageData: 'hi',
  readBy: ['x'],
  reactions: { fire: { createdAt: 2, userIds: ['x'] } },
};
export const documents: Record<string, { [field: string]: Plain }> = {
  'CompanyMembers/boss/Members/employee': rights('employee', false, false, false),
  'CompanyMembers/boss/Members/rights': rights('employee', false, true, true),
  'CompanyMembers/boss/Members/admin': rights('admin', false, true, true),
  'CompanyMembers/boss/Members/wages': rights('admin', true, true, true),
  'CompanyMembers/boss/Members/boss': rights('owner', true, true, true),
  'CompanyClients/boss/Clients/client': { name: 'Client' },
  'CompanyClients/boss/Clients/gone': { name: 'Gone', deleted: true },
  'CompanyFileFolders/boss/FileFolders/public': { privacy: 'public', numberOfFiles: 1 },
  'CompanyFileFolders/boss/FileFolders/secret': { privacy: 'admin', numberOfFiles: 1 },
  'CompanyFiles/boss/Files/file': { parent: 'public', privacy: 'public', name: 'a' },
  'CompanyFiles/boss/Files/hidden': { parent: 'secret', privacy: 'admin', name: 'b' },
  'CompanyHolidays/boss/Holidays/2026-07-01': { date: '2026-07-01', title: 'Summer' },
  'CompanyHolidays/boss/Holidays/2026-12-25': { date: '2026-12-25', statPay: [{ employeeId: 'employee' }] },
  'TimeOff/boss/Policies/asks': { requiresApproval: true },
  'TimeOff/boss/Policies/free': { requiresApproval: false },
  'TimeOff/boss/Policies/ofRights': { requiresApproval: false, assignedEmployees: ['rights'] },
  'TimeOff/boss/Requests/ofEmployee': { submittedBy: 'employee', approvalStatus: 'pending', policy: 'asks' },
  'TimeOff/boss/Policies/deleted': { requiresApproval: false, deleted: true },
  'TimeOff/boss/Requests/partlyPaid': { submittedBy: 'employee', approvalStatus: 'approved', paidDays: ['2026-03-02'] },
  'TimeOff/boss/Requests/paid': { submittedBy: 'employee', approvalStatus: 'approved', paid: 'paid' },
  'TimeOff/boss/Requests/denied': { submittedBy: 'employee', approvalStatus: 'denied', policy: 'asks' },
  'TimeOff/boss/Balances/employee': { asks: { granted: { '2026-01-01': 5 } } },
  'TimeOff/boss/Balances/employee/History/booked-taken': { type: 'request' },
  'TimeOff/boss/Balances/rights/History/booked-taken': { type: 'request' },
  'Chats/boss/Chat/pair': { users: ['employee', 'rights'], updatedAt: 1 },
  'Chats/boss/Chat/pair/Messages/hi': greeting,
  'Chats/boss/Chat/pair/Messages/pinned': {
    ...greeting,
    reactions: { fire: { createdAt: 2, userIds: ['employee'] } },
    isAnnouncement: true,
    createdBy: 'x',
  },
  'Announcements/boss/Chat/pair/Messages/pinned': { ...greeting, isAnnouncement: true },
  'Chats/boss/Chat/task': { users: ['wages', 'boss'], type: 'task_chat', metadata: { instructionType: 'job' } },
  'Bulletin/boss': { id: 'team_chat' },
  'Notifications/shared': {
    company: 'boss',
    userIds: ['employee', 'rights'],
    unreadUsers: { employee: true, rights: true },
  },
  'PushSettings/boss': { notes: ['wages'], clockIn: [], older: [] },
  'CompanyInvoices/boss/Invoices/ofRights': {
    createdBy: 'rights',
    client: 'client',
    status: 'sent',
    settings: { generalDetails: [{ type: 'invoiceDate', value: 'Mar 4, 2026' }, numbered('CLIENT-0001')] },
  },
  'CompanyInvoices/boss/Invoices/draftOfR': {
    createdBy: 'rights',
    client: 'client',
    status: 'draft',
    settings: { generalDetails: [numbered('CLIENT-DRAFT')] },
  },
  'CompanyInvoices/boss/Issued/client': { claims: { draftOfR: 'CLIENT-0002' } },
  'CompanyEmailInvites/boss': { emails: ['outsider@example.com'] },
  'Invitations/ofOutsider': { pin: 'boss', email: 'outsider@example.com' },
  'CompanyInviteLinks/link': { pin: 'boss' },
  'CacheData/boss/WorkDayTotals/month': { cost: 1 },
  'CacheData/boss/WorkDayHours/month': { duration: 1 },
};

function stored(path: readonly string[]): Json {
  return path.reduce<Json>(
    (value, name) => (typeof value === 'object' && value !== null ? (value[name] ?? null) : null),
    records,
  );
}

function document(path: string): StoredDocument | null {
  const fields = documents[path];
  return fields ? toDocument(path, fields) : null;
}

function toDocument(path: string, fields: { [field: string]: Plain }): StoredDocument {
  return { path, fields: toValues(fields), created: 1, updated: 2 };
}

/** The database keeps lists as records with numbers for keys, and nothing that is empty. */
function keyed(value: Plain): Json {
  if (typeof value !== 'object' || value === null) return value;
  const entries = Object.entries(value).map(([name, part]) => [name, keyed(part)] as const);
  const kept = entries.filter(([, part]) => part !== null);
  return kept.length > 0 ? Object.fromEntries(kept) : null;
}

function toValues(fields: { [field: string]: Plain }): Record<string, Value> {
  return Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, toValue(value)]));
}

function toValue(value: Plain): Value {
  if (value === null) return { nullValue: null };
  if (typeof value === 'string') return { stringValue: value };
  if (typeof value === 'boolean') return { booleanValue: value };
  if (typeof value === 'number') return { integerValue: String(value) };
  return Array.isArray(value)
    ? { arrayValue: { values: value.map(toValue) } }
    : { mapValue: { fields: toValues(value) } };
}
