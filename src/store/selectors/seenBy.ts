import type { DateRange } from '@/domain/records/dateRange';
import type { AppAction } from '../actions';
import { type Company, NO_COMPANY } from '@/domain/records/company';
import type { Employee } from '@/domain/records/people';
import { createStore } from '../createStore';
import type { RootState } from '../rootReducer';

// For tests: a company with an owner, an admin, a member, one who has not joined and one laid off.

const company: Company = {
  ...NO_COMPANY,
  pin: 'c',
  owner: 'olga',
  displayName: 'Olga',
  adminIds: ['ann'],
  employeeAccess: { wages: true },
};
const people: Employee[] = [
  { id: 'zoe', name: 'Zoe', isAdmin: true },
  { id: 'ann', name: 'Ann' },
  { id: '123456', name: 'Bea', pending: true },
  { id: 'joe', name: 'Joe', deleted: true },
];
export const employees = Object.fromEntries(people.map((employee) => [employee.id, employee]));

export const initial = createStore().getState();

export function seenBy(
  userId: string | null,
  change: Partial<Company> = {},
  slices: Partial<RootState> = {},
): RootState {
  return {
    ...initial,
    company: { ...initial.company, data: { ...company, ...change } },
    employees: { ...initial.employees, data: employees },
    activeUser: { ...initial.activeUser, data: { ...initial.activeUser.data, id: userId } },
    ...slices,
  };
}

export const idsOf = (list: readonly { id: string }[]) => list.map(({ id }) => id);

/** The holidays and the leave of a range, of one member or of all, have arrived. */
export const daysOffArrived = (dateRange: DateRange, userId?: string): [AppAction, AppAction] => [
  { type: 'RANGE_ARRIVED', range: { ...dateRange, records: 'holidays' } },
  { type: 'RANGE_ARRIVED', range: { ...dateRange, records: 'leave', userId } },
];
