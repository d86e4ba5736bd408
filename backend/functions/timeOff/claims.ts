import type { Transaction } from 'firebase-admin/firestore';
import { HOUR_MS } from '@/domain/dates/dates';
import type { TimeOffBalance, TimeOffPolicy, TimeOffRequest } from '@/domain/records/timeOff';
import { getAvailableBalance } from '@/domain/timeOff/balances';
import { hasValidDays, hasValidTimes, isBookedTwice } from '@/domain/timeOff/claims';
import { getBalancesFromRequest } from '@/domain/timeOff/requests';
import { deepEqual } from '@/domain/utils/collections';
import { leaveQueries } from '../days/leaveMarks';
import { isKey } from '../shared/callers';
import { collection } from '../shared/firebase';

/**
 * Devices write how much leave is taken, and it is paid by that; what else is asked for at this moment, they do not know. So
 * every new request, also an admin's, gets the amounts that its days and the stored balance come to. One that takes more than
 * its policy allows waits for an admin, and one that cannot be granted at all is denied, with the reason as its note.
 */
export async function checkClaim(
  transaction: Transaction,
  pin: string,
  request: TimeOffRequest,
): Promise<TimeOffRequest> {
  if (!hasValidDays(request)) return { ...deny(request, 'These dates cannot be requested.'), days: [] };

  const policies = collection<TimeOffPolicy>(`TimeOff/${pin}/Policies`);
  const policy = isKey(request.policy) ? (await transaction.get(policies.doc(request.policy))).data() : undefined;
  if (!policy || policy.deleted) return deny(request, 'This policy is no longer available.');
  if (policy.timeUnit === 'hours' && !hasValidTimes(request)) return deny(request, 'These times cannot be requested.');

  const balance = await transaction.get(collection<TimeOffBalance>(`TimeOff/${pin}/Balances`).doc(request.submittedBy));
  const claim = withDueAmounts(request, policy, balance.data());
  const queries = leaveQueries(pin, claim.days).map((query) => query.where('submittedBy', '==', claim.submittedBy));
  const found = await Promise.all(queries.map((query) => transaction.get(query)));
  const others = found.flatMap(({ docs }) => docs.map((other) => other.data()));
  if (isBookedTwice(claim, others)) return deny(claim, 'Time off is already requested for this time.');

  const isBeyondBalance = Object.values(claim.dailyBalance).some(({ unpaid }) => unpaid);
  const needsAdmin = isBeyondBalance && !policy.allowNegativeBalance && !claim.requiresApproval;
  return needsAdmin ? { ...claim, requiresApproval: true, approvalStatus: 'pending', approvedBy: '' } : claim;
}

const deny = (request: TimeOffRequest, approvalNote: string): TimeOffRequest => ({
  ...request,
  requiresApproval: true,
  approvalStatus: 'denied',
  approvalNote,
  dailyBalance: {},
  balanceUsed: 0,
});

/** Where the member is, it may still be yesterday or already tomorrow. */
const FURTHEST_ZONES = [-12 * HOUR_MS, 14 * HOUR_MS];

function withDueAmounts(request: TimeOffRequest, policy: TimeOffPolicy, balance?: TimeOffBalance): TimeOffRequest {
  const { timeUnit } = policy;
  const amountsAt = (offset: number) => {
    const today = { ms: Date.now() + offset, offset: 0 };
    const available = getAvailableBalance({ get: () => balance }, policy, request, today);
    const { days, dailyBalance, balanceUsed } = getBalancesFromRequest(
      { ...request, createdAt: 0 },
      available,
      timeUnit,
    );
    return { days, dailyBalance, balanceUsed };
  };
  const asShown = FURTHEST_ZONES.map(amountsAt).find((due) => deepEqual(due.dailyBalance, request.dailyBalance));
  // What the amounts do not come from must not be shown beside them.
  const unused = timeUnit === 'hours' ? { spanOfDay: null } : { startTime: null, endTime: null };
  return { ...request, ...(asShown ?? amountsAt(0)), ...unused, timeUnit };
}
