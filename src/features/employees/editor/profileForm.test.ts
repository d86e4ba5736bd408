import { type Company, NO_COMPANY } from '@/domain/records/company';
import type { Employee } from '@/domain/records/people';
import { employeeChanges } from '../operations/employeeChanges';
import { findMistake, type ProfileForm, toForm, toRecords } from './profileForm';

const company: Company = { ...NO_COMPANY, owner: 'olga', adminIds: ['ann'], employeeAccess: { wages: false } };
const colors = { avatarColors: ['#111111'], highlight: '#000000' };
const ann: Employee = { id: 'ann', name: 'Ann', isAdmin: true, color: '#222222', wage: '12.5' };
const bob: Employee = { id: 'bob', name: 'Bob', wage: '0', access: { clients: 'edit' } };

test.each<[string, Employee, Partial<ProfileForm>, Partial<Employee>, Partial<Employee>]>([
  ['nothing that the form filled in', bob, {}, {}, {}],
  ['no right to wages with a new name', ann, { name: ' Anne ' }, {}, { name: 'Anne' }],
  ['no wage that was only formatted', ann, { wage: '12.50' }, {}, {}],
  ['amounts with a comma', bob, { wage: '9,5', regularWorkDay: '7.5' }, {}, { wage: '9.50', regularWorkDay: 7.5 }],
  ['an emptied wage', ann, { wage: '' }, {}, { wage: '' }],
  ['the colour that the old name gave', bob, { name: 'Rob' }, {}, { name: 'Rob', color: '#111111' }],
  ['nothing that others changed', bob, { name: 'Rob' }, { color: '#333333', wage: '20' }, { name: 'Rob' }],
  ['the right to wages against the default', ann, { seesWages: true }, {}, { access: { wages: true } }],
  [
    'a new admin with the other rights as they are now',
    bob,
    { isAdmin: true, seesWages: true },
    { access: { clients: 'edit', invoices: 'edit' } },
    { isAdmin: true, access: { clients: 'edit', invoices: 'edit', wages: true } },
  ],
])('the owner saves %s', (_, employee, typed, meanwhile, sent) => {
  const form = toForm(employee, company, colors);
  const { opened, edited } = toRecords(form, { ...form, ...typed }, { ...employee, ...meanwhile });
  expect(employeeChanges(opened, edited, { isOwner: true, isAdmin: true, seesWages: true })).toEqual(sent);
});

test.each([
  [{ name: '  ' }, 'name'],
  [{ wage: ' ' }, 'wage'],
  [{ wage: '-5' }, 'wage'],
  [{ wage: '' }, undefined],
  [{ regularWorkDay: '40' }, 'hours'],
  [{ regularWorkDay: '-8' }, 'hours'],
  [{ regularWorkDay: '24' }, undefined],
])('the mistake in %o is %s', (typed, mistake) => {
  expect(findMistake({ ...toForm(ann, company, colors), ...typed })).toBe(mistake);
});
