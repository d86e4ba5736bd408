import { addDays } from '@/domain/dates/dates';
import type { TimeOffPolicy, TimeOffRequest } from '@/domain/records/timeOff';
import { openEngine, set } from '../embeddedFirebase/firestore/testing/engine';
import { idOf, PEOPLE } from './largeCompany';

// Three years of leave in the large company: 12,000 requests, so that everybody has one or two in each month.

const ROUNDS = 60;
/** In days, from one request of a person to the next. */
const APART = 18;
const LENGTHS = [1, 1, 2, 1, 5, 1, 1, 3, 1, 1, 9];
const POLICIES = [policy('Vacation', '#2e9e6b'), policy('Sick leave', '#e0793a')];

export async function fillLeave(folder: string, pin: string, lastDay: string): Promise<void> {
  const { engine, close } = openEngine({ folder });
  const write = (name: string, records: readonly { id: string }[]) => {
    const writes = records.map((record) => set(engine, `TimeOff/${pin}/${name}/${record.id}`, record));
    engine.commit(writes, 'admin');
    return engine.flushed();
  };
  await write('Policies', POLICIES);
  for (let round = 0; round < ROUNDS; round++) {
    const startOf = (index: number) => addDays(lastDay, -APART * round - (index % APART));
    const requests = PEOPLE.map((uid, index) => request(uid, startOf(index), index + round));
    await write('Requests', requests);
  }
  close();
}

function request(uid: string, startDate: string, number: number): TimeOffRequest {
  const days = Array.from({ length: LENGTHS[number % LENGTHS.length] ?? 1 }, (_, index) => addDays(startDate, index));
  const createdAt = Date.parse(addDays(startDate, -30));
  return {
    id: idOf(uid, startDate),
    policy: number % 3 === 0 ? 'Sick leave' : 'Vacation',
    note: 'Away with the family',
    days,
    spanOfDay: number % 7 === 0 ? '1/2' : 'full',
    startDate,
    endDate: addDays(startDate, days.length - 1),
    startTime: null,
    endTime: null,
    requiresApproval: true,
    approvalStatus: 'approved',
    approvalNote: '',
    submittedBy: uid,
    approvedBy: uid,
    createdAt,
    updatedAt: createdAt,
    balanceUsed: days.length,
    dailyBalance: Object.fromEntries(days.map((day) => [day, { paid: 1 }])),
    timeUnit: 'days',
  };
}

function policy(name: string, color: string): TimeOffPolicy {
  return {
    id: name,
    name,
    color,
    assignedEmployees: null,
    timeUnit: 'days',
    requiresApproval: true,
    allowNegativeBalance: true,
    allowPartialDay: true,
    balance: 25,
    balanceRollsOver: false,
    accrues: null,
    note: '',
    modifiedYearEnd: false,
    yearEnd: null,
    dateCreated: '2020-01-01',
  };
}
