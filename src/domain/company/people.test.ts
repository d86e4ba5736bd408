import {
  checkForIsAdmin,
  checkForIsOwner,
  checkUserIdHasRole,
  employeeFromCompany,
  getCost,
  getEmployeeOrOwnerProfile,
  getWage,
  hasJobAccess,
  idsContainRoleId,
  sortEmployees,
  updateCompanyOwner,
  userIsDeveloper,
} from './people';
import type { Company } from '../records/company';

const company: Company = {
  pin: 'boss',
  owner: 'boss',
  name: 'Roofs',
  adminIds: ['ann'],
  displayName: 'Bo',
  ownerWage: '50.00',
  roleId: 'office',
};
const employees = {
  ann: { id: 'ann', name: 'Ann', wage: '25.00', roleId: 'site' },
  joe: { id: 'joe', name: 'Joe' },
};

test('the owner and the listed members are admins; nobody is, without an id', () => {
  expect(['boss', 'ann', 'joe', ''].map((id) => checkForIsAdmin(company, id))).toEqual([true, true, false, false]);
  expect(checkForIsOwner({ ...company, owner: '' }, '')).toBe(false);
  expect(userIsDeveloper('', [''])).toBe(false);
  expect(hasJobAccess({ accessList: ['joe'] }, company, 'joe')).toBe(true);
  expect(hasJobAccess({}, company, 'joe')).toBe(false);
});

test.each([
  ['ann', true, ['ann']],
  ['joe', true, ['ann', 'joe']],
  ['ann', false, []],
])('the list of admins follows the flag of %s: %s', (id, isAdmin, adminIds) => {
  expect(updateCompanyOwner(company, { id, isAdmin }).adminIds).toEqual(adminIds);
});

test('a company without a list of admins gets one with its first admin', () => {
  const { adminIds: _, ...young } = company;
  expect(updateCompanyOwner(young, { id: 'joe', isAdmin: false })).not.toHaveProperty('adminIds');
  expect(updateCompanyOwner(young, { id: 'joe', isAdmin: true }).adminIds).toEqual(['joe']);
});

test('the owner takes part as an employee', () => {
  const owner = { id: 'boss', name: 'Bo', wage: '50.00', roleId: 'office', isAdmin: true };
  expect(employeeFromCompany(company)).toMatchObject(owner);
  expect(getEmployeeOrOwnerProfile('boss', employees, company)).toMatchObject(owner);
  expect(getEmployeeOrOwnerProfile('joe', employees, company)).toEqual({ id: 'joe', name: 'Joe', wage: '0' });
  expect(getEmployeeOrOwnerProfile('eve', employees, company)).toBeUndefined();
});

test('wages keep their text and cost by the hour', () => {
  const wages = ['', undefined, 'abc', '25.00'].map((ownerWage) => employeeFromCompany({ ...company, ownerWage }).wage);
  expect(wages).toEqual(['', '0', '0', '25.00']);
  expect(getWage(company)).toBe(50);
  expect(getWage(company, { id: 'boss', wage: '1' })).toBe(50);
  expect(getWage(company, { id: 'joe', wage: '' })).toBe(0);
  expect(getCost(5_400_000, '20')).toBe(30);
});

test('who has joined comes before who is invited', () => {
  const people = [
    { id: '1', name: 'Aspen', pending: true },
    { id: '2', name: 'birch' },
    { id: '3', name: 'Cedar' },
  ];
  expect(sortEmployees(people).map(({ name }) => name)).toEqual(['Cedar', 'birch', 'Aspen']);
});

test('a role filters people, the owner by the role in the company', () => {
  const hasRole = (id: string, role?: string) => checkUserIdHasRole(company, employees, id, role);
  expect([hasRole('boss', 'office'), hasRole('ann', 'office'), hasRole('ann', 'site')]).toEqual([true, false, true]);
  expect([hasRole('eve', 'site'), hasRole('eve')]).toEqual([false, true]);
  expect(idsContainRoleId(company, employees, [], undefined)).toBe(false);
});
