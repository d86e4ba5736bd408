import type { Employee } from '@/domain/records/people';
import { type EditorRights, employeeChanges } from './employeeChanges';

const stored: Employee = { id: 'ann', name: 'Ann', roleId: 'painter', wage: '20', access: { clients: 'edit' } };
/** As a form returns it: with every field filled in. */
const filledIn: Employee = { ...stored, color: null, regularWorkDay: null, isAdmin: false };
const edited: Employee = {
  ...filledIn,
  name: 'Anna',
  roleId: null,
  wage: '22',
  regularWorkDay: 24,
  isAdmin: true,
  access: { clients: 'edit', wages: false },
};

const owner: EditorRights = { isOwner: true, isAdmin: true, seesWages: true };

test.each<[what: string, rights: EditorRights, employee: Employee, changes: Partial<Employee>]>([
  ['nothing of an untouched form', owner, filledIn, {}],
  [
    'all that an owner changed',
    owner,
    edited,
    { name: 'Anna', roleId: null, wage: '22', regularWorkDay: 24, isAdmin: true, access: edited.access },
  ],
  [
    'no rights from an admin',
    { ...owner, isOwner: false },
    edited,
    { name: 'Anna', roleId: null, wage: '22', regularWorkDay: 24 },
  ],
  [
    'neither wage nor hours from an admin who may not see wages',
    { isOwner: false, isAdmin: true, seesWages: false },
    edited,
    { name: 'Anna', roleId: null },
  ],
  ['the own profile of a member', { isOwner: false, isAdmin: false, seesWages: false }, edited, { name: 'Anna' }],
])('sends %s', (_what, rights, employee, changes) => {
  expect(employeeChanges(stored, employee, rights)).toEqual(changes);
});
