import type { Company } from '@/domain/records/company';
import type { Employee } from '@/domain/records/people';
import { seesAllWages, withOwnerWage, withWages } from './wages';

const company: Company = { pin: 'boss', owner: 'boss', name: 'Acme' };
const ann: Employee = { id: 'ann', name: 'Ann' };

test.each<[who: string, sees: boolean, userId: string, member?: Partial<Employee>, settings?: Partial<Company>]>([
  ['the owner, whatever the default', true, 'boss', {}, { employeeAccess: { wages: false } }],
  ['an admin', true, 'ann', { isAdmin: true }],
  ['an admin without the own right', false, 'ann', { isAdmin: true, access: { wages: false } }],
  ['an admin while the default hides them', false, 'ann', { isAdmin: true }, { employeeAccess: { wages: false } }],
  ['an employee', false, 'ann', { access: { wages: true } }],
  ['somebody from outside', false, 'eve'],
])('%s sees all wages: %s', (_who, sees, userId, member, settings) => {
  expect(seesAllWages({ ...company, ...settings }, { ann: { ...ann, ...member } }, userId)).toBe(sees);
});

test('wages are laid over the records, private fields over the own one only', () => {
  const personalData = { name: 'Annie' };
  const people = { ann: { ...ann, personalData }, bob: { ...ann, id: 'bob', personalData }, cy: { ...ann, id: 'cy' } };
  const wages = { boss: '50', ann: '20', bob: '21' };
  expect(withWages(people, wages, 'ann')).toEqual({
    ann: { id: 'ann', name: 'Annie', wage: '20', personalData },
    bob: { id: 'bob', name: 'Ann', wage: '21', personalData },
    cy: { id: 'cy', name: 'Ann' },
  });
  expect(withOwnerWage(company, wages)).toEqual({ ...company, ownerWage: '50' });
  expect(withOwnerWage(company, {})).toEqual(company);
});
