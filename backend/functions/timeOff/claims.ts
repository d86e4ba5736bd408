import { deepEqual } from '@/domain/utils/collections';
import { daysBetween } from '@/domain/dates/dates';
import type { TimeOffPolicy, TimeOffRequest } from '@/domain/records/timeOff';
import { roundAmount } from '@/domain/timeOff/amounts';
import { getBalancesFromRequest } from '@/domain/timeOff/requests';
import { requestsOf } from '../days/leaveMarks';
import { collection, firestore } from '../shared/firebase';

/**
 * Members write themselves how much leave they take, and it is paid by that. When nobody has to approve it, it must be what
 * the days and times come to: else an admin decides after all.
 */
export async function checkClaim(pin: string, id: string): Promise<void> {
  await firestore.runTransaction(async (transaction) => {
    const request = (await transaction.get(requestsOf(pin).doc(id))).data();
    if (!request || request.requiresApproval) return;
    const policies = collection<TimeOffPolicy>(`TimeOff/${pin}/Policies`);
    const policy = (await transaction.get(policies.doc(request.policy))).data();
    if (policy && isSound(request, policy)) return;
    transaction.update(requestsOf(pin).doc(id), { requiresApproval: true, approvalStatus: 'pending' });
  });
}

const HOURS_OF_A_DAY = 24;

function isSound(request: TimeOffRequest, { timeUnit }: TimeOffPolicy): boolean {
  const { startDate, endDate, days, dailyBalance, balanceUsed } = request;
  try {
    if (request.timeUnit !== timeUnit || daysBetween(startDate, endDate || startDate) + 1 !== days.length) return false;
    const due = getBalancesFromRequest({ ...request, createdAt: 0 }, Infinity, timeUnit);
    const isDue = (day: string) => {
      const { paid = 0, unpaid = 0 } = dailyBalance[day] ?? {};
      const amount = roundAmount(paid + unpaid);
      return Math.min(paid, unpaid) >= 0 && amount === due.dailyBalance[day]?.paid && amount <= HOURS_OF_A_DAY;
    };
    return balanceUsed === due.balanceUsed && deepEqual(days, due.days) && days.every(isDue);
  } catch {
    // Anything may stand in the fields.
    return false;
  }
}
