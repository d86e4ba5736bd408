import type { Client } from '@/domain/records/client';
import { commit, get, list, type Row } from './accessFixture';

const folders = 'CompanyFileFolders/boss/FileFolders';
const files = 'CompanyFiles/boss/Files';

const file = (parent: string, privacy: string, more = {}) => ({
  [`${files}/new`]: { id: 'new', name: 'Plan', ext: 'pdf', url: 'https://clock.test/o', parent, privacy, ...more },
});

/** A new field does not compile without its place here. */
const clientFields: Record<keyof Client, true> = {
  id: true,
  name: true,
  businessName: true,
  description: true,
  email: true,
  phoneNumber: true,
  address1: true,
  address2: true,
  city: true,
  state: true,
  postalCode: true,
  country: true,
  createdAt: true,
  deleted: true,
};

export const clientsAndFiles: Row[] = [
  ['read clients', 'ERAWBD', list('CompanyClients/boss/Clients')],
  ['save a client', 'RAWB', commit({ 'CompanyClients/boss/Clients/client': { name: 'New' } })],
  ['change a deleted client', 'RAWB', commit({ 'CompanyClients/boss/Clients/gone': { name: 'New', deleted: true } })],
  ['bring a client back', '', commit({ 'CompanyClients/boss/Clients/gone': { name: 'Gone', deleted: false } })],
  ...Object.keys(clientFields).map((field): Row => [
    `store what has no type as ${field} of a client`,
    '',
    commit({ 'CompanyClients/boss/Clients/client': { name: 'New', [field]: {} } }),
  ]),

  ['read all folders', 'AWBD', list(folders)],
  ['read public folders', 'ERAWBD', list(folders, ['privacy', 'EQUAL', 'public'])],
  ['read a folder that has no document', 'ERAWBD', get(`${folders}/gone`)],
  ['hide a folder', 'AWB', commit({ [`${folders}/public`]: { privacy: 'admin' } })],
  ['rename a folder', 'ERAWB', commit({ [`${folders}/public`]: { name: 'Plans', updated: 5 } })],
  ['keep a folder on top of all others', '', commit({ [`${folders}/public`]: { updated: 20_000_000_000_000 } })],
  ['name a folder by a number', '', commit({ [`${folders}/public`]: { name: 5 } })],
  ['look for a file that is not there', 'ERAWBD', get(`${files}/gone`)],
  ['read files of a hidden folder', 'AWBD', list(files, ['parent', 'EQUAL', 'secret'])],
  [
    'read public files of a folder',
    'ERAWBD',
    list(files, ['parent', 'EQUAL', 'public'], ['privacy', 'EQUAL', 'public']),
  ],
  ['add a file to a hidden folder', 'AWB', commit(file('secret', 'admin'))],
  ['add a public file to a hidden folder', '', commit(file('secret', 'public'))],
  ['add a file to a public folder', 'ERAWB', commit(file('public', 'public', { ref: 'CompanyFiles/boss/public/a-1' }))],
  ['add a file to a folder that is gone', '', commit(file('gone', 'public'))],
  [
    'add the first file of a job',
    'ERAWB',
    commit({ [`${folders}/job`]: { privacy: 'public' }, ...file('job', 'public') }),
  ],
  ['add a file whose address is a script', '', commit(file('public', 'public', { url: 'javascript:alert(1)' }))],
  [
    'add a file that leads to a hidden one',
    '',
    commit(file('public', 'public', { ref: 'CompanyFiles/boss/secret/b-1' })),
  ],
  ['name a file by a number', '', commit({ [`${files}/file`]: { name: 5 } })],
  ['count the room in words', '', commit({ 'StorageUsed/boss': { bytes: 'many' } })],
];
