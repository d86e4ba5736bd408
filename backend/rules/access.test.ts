import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { vi } from 'vitest';
import { chats } from './accessChats';
import { startClients } from './accessClients';
import { clientsAndFiles } from './accessFiles';
import {
  allowed,
  commit,
  content,
  documents,
  get,
  list,
  numbered,
  object,
  people,
  type Person,
  read,
  type Row,
  write,
} from './accessFixture';
import { plans } from './accessPlans';
import { workDays } from './accessWorkDays';
import { databaseRulesFile } from './database';

const me = 'CompaniesUsers/boss/{me}';

const inDatabase: Row[] = [
  ['read the company', 'ERAWBD', read('Companies/boss')],
  ['read a company that one could found', 'OLERAWBD', read('Companies/{me}')],
  ['search companies by name', 'D', read('Companies', { i: 'name', sp: 'A', l: 1, vf: 'l' })],
  ['rename the company', 'AWB', write({ 'Companies/boss/name': 'New' })],
  ['change overtime settings', 'AWB', write({ 'Companies/boss/overtimeSettings': { enabled: true } })],
  ['change the list of admins', 'B', write({ 'Companies/boss/adminIds': ['employee'] })],
  ['open clients to everybody', 'AWB', write({ 'Companies/boss/employeeAccess': { clients: 'edit' } })],
  ['hide wages from admins', 'B', write({ 'Companies/boss/employeeAccess': { wages: false } })],
  ['hide wages by the field alone', 'B', write({ 'Companies/boss/employeeAccess/wages': false })],
  ['fill in a missing currency', 'ERAWB', write({ 'Companies/boss/currencyCode': 'USD' })],
  ['fill in a currency that is none', '', write({ 'Companies/boss/currencyCode': { code: 5 } })],
  ['raise the rate at night', 'AWB', write({ 'Companies/boss/shiftPremiums': [{ id: 'p', percentIncrease: '10' }] })],
  ['give the company a setting that nobody knows', '', write({ 'Companies/boss/other': 'x' })],
  ['keep a long text among the settings', '', write({ 'Companies/boss/overtimeSettings': 'x'.repeat(3000) })],
  [
    'list more admins than anybody has',
    '',
    write({ 'Companies/boss/adminIds': Array.from({ length: 1001 }, (_, index) => `admin${index}`) }),
  ],
  ['name the company by a number', '', write({ 'Companies/boss/name': 5 })],
  ['give the company a blank name', '', write({ 'Companies/boss/name': ' ' })],
  ['choose a colour that is none for the owner', '', write({ 'Companies/boss/color': 5 })],
  ['switch features', 'AWBD', write({ 'Companies/boss/features': { scheduling: false } })],
  ['set the whole company', '', write({ 'Companies/boss': { pin: 'boss', owner: '{me}', name: 'Mine' } })],
  ['delete the company', '', write({ 'Companies/boss': null })],
  ['put the owner wage into the company', '', write({ 'Companies/boss/ownerWage': '99' })],

  ['read the members', 'ERAWBD', read('CompaniesUsers/boss', { i: 'name' })],
  ['change own name and colour', 'ERAW', write({ [`${me}/name`]: 'N', [`${me}/color`]: '#3a2460' })],
  ['go without a name', '', write({ [`${me}/name`]: null })],
  ['go by a blank name', '', write({ [`${me}/name`]: ' ' })],
  ['choose a colour that is none', '', write({ [`${me}/color`]: 'red' })],
  ['change colour of R', 'AWB', write({ 'CompaniesUsers/boss/rights/color': '#3A2460' }), 'R'],
  ['change role of R', 'AWB', write({ 'CompaniesUsers/boss/rights/roleId': 'r' })],
  ['make E an admin', 'B', write({ 'CompaniesUsers/boss/employee/isAdmin': true })],
  ['hide invoices from E', 'B', write({ 'CompaniesUsers/boss/employee/access': { invoices: 'none' } })],
  ['give oneself access to wages', '', write({ [`${me}/access`]: { wages: true } }), 'B'],
  ['work 24 hours a day', 'W', write({ [`${me}/regularWorkDay`]: 24 })],
  [
    'change the hours of E and the owner',
    'WB',
    write({ 'CompaniesUsers/boss/employee/regularWorkDay': 7, 'Companies/boss/regularWorkDay': 7 }),
  ],
  ['work 25 hours a day', '', write({ [`${me}/regularWorkDay`]: 25 })],
  ['have the owner work less than nothing', '', write({ 'Companies/boss/regularWorkDay': -1 })],
  ['lay off E', 'AWB', write({ 'CompaniesUsers/boss/employee/deleted': true })],
  ['hire L back', 'AWB', write({ 'CompaniesUsers/boss/leaver/deleted': null })],
  ['delete L', 'AWB', write({ 'CompaniesUsers/boss/leaver': null })],
  ['delete E, who was hired back', '', write({ 'CompaniesUsers/boss/employee': null })],
  ['cancel a pending member', 'AWB', write({ 'CompaniesUsers/boss/482913': null, 'PendingEmployees/482913': null })],
  ['join without invitation', '', write({ [me]: { id: '{me}', name: 'N' } })],
  ['put a wage into the member record', '', write({ 'CompaniesUsers/boss/employee/wage': '99' })],
  ['change a member that is gone', '', write({ 'CompaniesUsers/boss/gone/name': 'N' })],
  ['read a join PIN', '', read('PendingEmployees/482913')],
  ['learn that a join PIN is free', '', write({ 'PendingEmployees/999999': null })],
  ['take a join PIN for nobody', '', write({ 'PendingEmployees/999999': { pin: 'boss', id: 'employee' } })],
  [
    'renew the join PIN of L',
    'AWB',
    write({ 'CompaniesUsers/boss/leaver/deleted': null, 'PendingEmployees/111111': { pin: 'boss', id: 'leaver' } }),
  ],

  ['read all wages', 'WBD', read('Wages/boss')],
  ['read the wage of E', 'WBD', read('Wages/boss/employee'), 'E'],
  ['read the own wage', 'ERAWBD', read('Wages/boss/{me}')],
  ['set the wage of E', 'WB', write({ 'Wages/boss/employee': '99' })],
  ['set name and wage of E', 'WB', write({ 'CompaniesUsers/boss/employee/name': 'N', 'Wages/boss/employee': '99' })],

  ['read the own companies', 'OLERAWBD', read('UsersCompanies/{me}')],
  ['read the companies of E', 'D', read('UsersCompanies/employee'), 'E'],
  ['read which company has laid one off', 'OLERAWBD', read('FormerMembers/{me}')],
  ['read who has laid E off', '', read('FormerMembers/employee'), 'E'],
  ['read when a company of E was deleted', '', read('ClosedCompanies/employee'), 'E'],
  ['add a company to the own list', '', write({ 'UsersCompanies/{me}/pins/other': true })],
  ['move the older single company into the own list', 'E', write({ 'UsersCompanies/{me}/pins/boss': true })],

  ...workDays,
  ...plans,
  ['add a role', 'AWB', write({ 'Roles/boss/r': { id: 'r', title: 'Painter' } })],

  ['register the own device', 'OLERAWBD', write({ 'DeviceTokens/{me}/phone': 'token' })],
  ['store a long text as a token', '', write({ 'DeviceTokens/{me}/phone': 'x'.repeat(2049) })],
  ['read device tokens', '', read('DeviceTokens/{me}')],
  ['read usage', 'D', read('Analytics', { i: 'initDate' })],
  ['read limits', '', read('Limits')],
];

const asked = {
  id: 'new',
  note: '',
  approvalNote: '',
  createdAt: 1,
  submittedBy: '{me}',
  policy: 'asks',
  requiresApproval: true,
  approvalStatus: 'pending',
  approvedBy: '',
  days: ['2026-03-04'],
  startDate: '2026-03-04',
  endDate: '2026-03-04',
};
/** In the year 2603. */
const LATER = 20_000_000_000_000;
const free = { ...asked, policy: 'free', requiresApproval: false, approvalStatus: 'approved' };

const date = { type: 'invoiceDate', value: 'Mar 4, 2026' };
const numberDraft = (number: string) => ({
  'CompanyInvoices/boss/Invoices/draftOfR': { status: 'sent', settings: { generalDetails: [date, numbered(number)] } },
});

const inFirestore: Row[] = [
  ['read the access mirror', '', get('CompanyMembers/boss/Members/{me}')],
  ...clientsAndFiles,
  ...chats,

  ['read holidays', 'ERAWBD', list('CompanyHolidays/boss/Holidays')],
  ['save a holiday', 'AWB', commit({ 'CompanyHolidays/boss/Holidays/2026-07-01': { title: 'New' } })],
  [
    'pay for a holiday',
    'WB',
    commit({ 'CompanyHolidays/boss/Holidays/2026-07-01': { statPay: [{ flatAmount: '5' }] } }),
  ],
  [
    'add a paid holiday',
    'WB',
    commit({ 'CompanyHolidays/boss/Holidays/2026-08-01': { statPay: [{ flatAmount: '5' }] } }),
  ],
  [
    'mark a holiday paid behind the back of the pay marks',
    'WB',
    commit({ 'CompanyHolidays/boss/Holidays/2026-07-01': { paid: { employee: '2026-07-02' } } }),
  ],
  ['pay for a holiday by a text', '', commit({ 'CompanyHolidays/boss/Holidays/2026-08-01': { statPay: 'x' } })],
  ['delete a holiday', 'AWB', commit({ 'CompanyHolidays/boss/Holidays/2026-07-01': null })],
  ['delete a paid holiday', 'WB', commit({ 'CompanyHolidays/boss/Holidays/2026-12-25': null })],
  ['read tasks', 'ERAWBD', list('CompanyWorkDayTasks/boss/WorkDayTasks')],
  ['read task groups', 'ERAWBD', list('CompanyTaskGroups/boss/TaskGroups')],
  ['save a task group', 'AWB', commit({ 'CompanyTaskGroups/boss/TaskGroups/new': { title: 'Roof' } })],
  ['save a task', 'AWB', commit({ 'CompanyWorkDayTasks/boss/WorkDayTasks/new': { name: 'Paint' } })],

  ['ask for leave', 'ERAWB', commit({ 'TimeOff/boss/Requests/new': asked })],
  [
    'approve the own leave at once',
    'AWB',
    commit({ 'TimeOff/boss/Requests/new': { ...asked, approvalStatus: 'approved' } }),
  ],
  ['take leave that needs no approval', 'ERAWB', commit({ 'TimeOff/boss/Requests/new': free })],
  ['claim that no approval is needed', 'AWB', commit({ 'TimeOff/boss/Requests/new': { ...free, policy: 'asks' } })],
  [
    'take leave off another year',
    'AWB',
    commit({ 'TimeOff/boss/Requests/new': { ...asked, startDate: '2020-03-04' } }),
  ],
  ['bring back leave that was booked', 'AWB', commit({ 'TimeOff/boss/Requests/booked': { ...free, id: 'booked' } })],
  ['take leave as paid already', 'AWB', commit({ 'TimeOff/boss/Requests/new': { ...free, paid: 'paid' } })],
  ['take leave that is meant for R', 'RAWB', commit({ 'TimeOff/boss/Requests/new': { ...free, policy: 'ofRights' } })],
  [
    'take leave in another century',
    'AWB',
    commit({
      'TimeOff/boss/Requests/new': { ...free, days: ['2926-03-04'], startDate: '2926-03-04', endDate: '2926-03-04' },
    }),
  ],
  [
    'keep a request on top of all others',
    'AWB',
    commit({ 'TimeOff/boss/Requests/new': { ...free, createdAt: LATER } }),
  ],
  ['take leave that is deleted', 'AWB', commit({ 'TimeOff/boss/Requests/new': { ...free, policy: 'deleted' } })],
  ['take leave under another id', '', commit({ 'TimeOff/boss/Requests/other': free })],
  ['take leave under an id that no path can hold', '', commit({ 'TimeOff/boss/Requests/a.b': { ...free, id: 'a.b' } })],
  ['take leave with a note that is no text', 'AWB', commit({ 'TimeOff/boss/Requests/new': { ...free, note: {} } })],
  ['take leave with a field of its own', 'AWB', commit({ 'TimeOff/boss/Requests/new': { ...free, extra: 'x' } })],
  [
    'take leave for more than a year',
    '',
    commit({ 'TimeOff/boss/Requests/new': { ...free, days: Array.from({ length: 367 }, () => free.startDate) } }),
  ],
  ['take leave as paid in part', 'AWB', commit({ 'TimeOff/boss/Requests/new': { ...free, paidDays: free.days } })],
  ['withdraw leave of E that is paid in part', 'AWB', commit({ 'TimeOff/boss/Requests/partlyPaid': null })],
  ['withdraw leave of E that is paid', 'AWB', commit({ 'TimeOff/boss/Requests/paid': null })],
  ['approve leave of E', 'AWB', commit({ 'TimeOff/boss/Requests/ofEmployee': { approvalStatus: 'approved' } })],
  ['approve leave that was denied', '', commit({ 'TimeOff/boss/Requests/denied': { approvalStatus: 'approved' } })],
  ['mark leave of E paid', 'WB', commit({ 'TimeOff/boss/Requests/denied': { paid: 'paid' } })],
  ['withdraw leave of E', 'EAWB', commit({ 'TimeOff/boss/Requests/ofEmployee': null })],
  ['look for a request that is gone', 'ERAWBD', get('TimeOff/boss/Requests/gone')],
  ['read all pending requests', 'AWBD', list('TimeOff/boss/Requests', ['approvalStatus', 'EQUAL', 'pending'])],
  ['read own requests', 'ERAWBD', list('TimeOff/boss/Requests', ['submittedBy', 'EQUAL', '{me}'])],
  ['read the own balance, stored or not', 'ERAWBD', get('TimeOff/boss/Balances/{me}')],
  ['read the balance of E', 'AWBD', get('TimeOff/boss/Balances/employee'), 'E'],
  [
    'grant leave',
    'AWB',
    commit({
      'TimeOff/boss/Balances/employee': { asks: {} },
      'TimeOff/boss/Balances/employee/History/new': { type: 'grant' },
    }),
  ],

  [
    'read own unread notices',
    'OLERAWBD',
    list('Notifications', ['company', 'EQUAL', 'boss'], ['unreadUsers.{me}', 'EQUAL', true]),
  ],
  [
    'read own notices',
    'OLERAWBD',
    list('Notifications', ['company', 'EQUAL', 'boss'], ['userIds', 'ARRAY_CONTAINS', '{me}']),
  ],
  ['read all notices', 'D', list('Notifications', ['company', 'EQUAL', 'boss'])],
  [
    'mark a notice of E and R read',
    'ER',
    commit({ 'Notifications/shared': { unreadUsers: { employee: true, rights: true, '{me}': false } } }),
  ],
  [
    'clear a notice of E and R for E',
    'E',
    commit({ 'Notifications/shared': { userIds: ['rights'], unreadUsers: { rights: true } } }),
  ],
  ['drop the other recipients', '', commit({ 'Notifications/shared': { userIds: [] } })],
  [
    'mark a notice by a text',
    '',
    commit({ 'Notifications/shared': { unreadUsers: { employee: true, rights: true, '{me}': 'x' } } }),
  ],
  ['keep a receipt of an own save', 'OLERAWBD', commit({ 'Receipts/{me}': { save1: 'name' } })],
  ['read the receipts of the owner', 'B', get('Receipts/boss')],
  ['switch own pushes', 'AWB', commit({ 'PushSettings/boss': { clockIn: ['{me}'] } })],
  ['switch pushes of W', '', commit({ 'PushSettings/boss': { notes: [] } }), 'W'],

  ['read all invoices', 'AWBD', list('CompanyInvoices/boss/Invoices')],
  ['read own invoices', 'RAWBD', list('CompanyInvoices/boss/Invoices', ['createdBy', 'EQUAL', '{me}'])],
  ['see that an invoice is gone', 'RAWBD', get('CompanyInvoices/boss/Invoices/gone')],
  [
    'save a sent invoice of R',
    'RAWB',
    commit({ 'CompanyInvoices/boss/Invoices/ofRights': { createdBy: 'rights', status: 'saved' } }),
  ],
  [
    'make it a draft again',
    '',
    commit({ 'CompanyInvoices/boss/Invoices/ofRights': { createdBy: 'rights', status: 'draft' } }),
  ],
  [
    'renumber it',
    '',
    commit({
      'CompanyInvoices/boss/Invoices/ofRights': { settings: { generalDetails: [date, numbered('CLIENT-0002')] } },
    }),
  ],
  [
    'move and hide its number',
    'RAWB',
    commit({
      'CompanyInvoices/boss/Invoices/ofRights': {
        settings: { generalDetails: [{ ...numbered('CLIENT-0001'), visible: false }, date] },
      },
    }),
  ],
  ['take its number away', '', commit({ 'CompanyInvoices/boss/Invoices/ofRights': { settings: {} } })],
  [
    'keep an invoice on top of all others',
    '',
    commit({ 'CompanyInvoices/boss/Invoices/new': { createdBy: '{me}', createdAt: LATER } }),
  ],
  ['add an invoice', 'RAWB', commit({ 'CompanyInvoices/boss/Invoices/new': { createdBy: '{me}' } })],
  [
    'add one with a number',
    '',
    commit({
      'CompanyInvoices/boss/Invoices/new': {
        createdBy: '{me}',
        client: 'client',
        settings: { generalDetails: [numbered('CLIENT-0001')] },
      },
    }),
  ],
  ['give a draft of R the number of another invoice', '', commit(numberDraft('CLIENT-0001'))],
  ['give it the one that it has been given', 'RAWB', commit(numberDraft('CLIENT-0002'))],
  [
    'add an invoice with a text for lines',
    '',
    commit({ 'CompanyInvoices/boss/Invoices/new': { createdBy: '{me}', lineItems: 'x' } }),
  ],
  ['read totals with costs', 'WBD', get('CacheData/boss/WorkDayTotals/month')],
  ['read totals without costs', 'AWBD', get('CacheData/boss/WorkDayHours/month')],

  ['delete the invitation link', 'AWB', commit({ 'CompanyInviteLinks/link': null })],
  ['read invited addresses', 'AWBD', get('CompanyEmailInvites/boss')],
  ['read invitations of the own address', 'OLERAWBD', list('Invitations', ['email', 'EQUAL', '{me}@example.com'])],
  ['read invitations of O', 'OD', list('Invitations', ['email', 'EQUAL', 'outsider@example.com'])],
  ['invite by a text in place of a list', '', commit({ 'CompanyEmailInvites/boss': { emails: 'x' } })],
  [
    'begin the checklist of the company to be',
    'OLERAWBD',
    commit({ 'CompanyOnboardingChecklist/{me}': { start: true } }),
  ],
  ['read the mails and pushes', '', list('Outbox')],
];

const name = `${'0123456789ab'.repeat(3)}-1772611200000`;

const inStorage: Row[] = [
  ['upload to a public folder', 'ERAWB', object('create', `CompanyFiles/boss/public/${name}`, 'text/plain')],
  ['upload to a hidden folder', 'AWB', object('create', `CompanyFiles/boss/secret/${name}`)],
  ['read the own upload before it has a record', 'ERAWB', object('get', `CompanyFiles/boss/job/${name}`)],
  ['read a public file', 'ERAWB', content('get', 'public', 'file')],
  ['read a hidden file whose folder is being deleted', 'AWB', content('get', 'gone', 'hidden')],
  ['read a hidden file whose folder came back public', 'AWB', content('get', 'public', 'hidden')],
  ['delete a hidden file', 'AWB', content('delete', 'gone', 'hidden')],
  ['delete what another has uploaded before it has a record', 'AWB', content('delete', 'job', 'new')],
  ['delete the own upload before it has a record', 'ERAWB', object('delete', `CompanyFiles/boss/job/${name}`)],
  ['delete a public file', 'ERAWB', content('delete', 'public', 'file')],
  ['upload a huge file', '', object('create', `CompanyFiles/boss/public/${name}`, 'text/plain', 201)],
  ['upload a picture', 'OLERAWBD', object('create', `Media/${name}`)],
  ['upload a huge picture', '', object('create', `Media/${name}`, 'image/png', 21)],
  ['upload a picture in the name of E', 'E', object('create', `Media/${name}`, 'image/png', 1, 'employee')],
  ['upload a program', '', object('create', `ChatMedia/${name}`, 'text/html')],
  ['choose the name of an object', '', object('create', 'Media/logo.png')],
  ['read a picture', 'OLERAWBD', object('get', `Media/${name}`)],
  ['delete a picture', '', object('delete', `Media/${name}`)],
  ['list pictures', '', object('list', 'Media')],
];

const everybodyBut = (except?: Person) => Object.keys(people).filter((one): one is Person => one !== except);

test.each([...inDatabase, ...inFirestore, ...inStorage])('%s: %s', (_, expected, request, except) => {
  expect(
    everybodyBut(except)
      .filter((person) => allowed(person, request))
      .join(''),
  ).toBe(expected);
});

describe('with the official SDK', async () => {
  const clients = await startClients();
  afterAll(clients.stop);

  async function whoMay(ask: (person: Person) => Promise<boolean>, except?: Person): Promise<string> {
    let letters = '';
    for (const person of everybodyBut(except)) if (await ask(person)) letters += person;
    return letters;
  }

  test.each([...inDatabase, ...inFirestore])('%s: %s', async (_, expected, request, except) => {
    expect(await whoMay((person) => clients.allowed(person, request), except)).toBe(expected);
  });

  test('the rights that the rules read follow from the records', async () => {
    const expected = Object.entries(documents).filter(([path]) => path.startsWith('CompanyMembers/'));
    expect(await clients.mirror()).toEqual(
      Object.fromEntries(expected.map(([path, access]) => [path, { ...access, updatedAt: expect.any(Number) }])),
    );
  });

  test('only admins make invitation links, developers see them', async () => {
    vi.stubEnv('DEVELOPER_IDS', people.D);
    expect(await whoMay((person) => clients.calls(person, 'createCompanyInviteLink'))).toBe('AWB');
    expect(await whoMay((person) => clients.calls(person, 'getCompanyInviteLink'))).toBe('AWBD');
    vi.unstubAllEnvs();
  });
});

test('database.rules.json is what database.ts describes', () => {
  expect(readFileSync(join(import.meta.dirname, 'database.rules.json'), 'utf8')).toBe(databaseRulesFile);
});
