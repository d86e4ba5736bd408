import { type DateInput, parseTime, startOfMinute, toLongTimeText } from '@/domain/dates/dates';
import type { TimeOffPolicy, TimeOffRequest } from '@/domain/records/timeOff';
import { hasValidDays, hasValidTimes, isBookedTwice } from '@/domain/timeOff/claims';
import { hasPaidDays } from '@/domain/timeOff/payMarks';
import { getBalancesFromRequest } from '@/domain/timeOff/requests';

/** Who has the editor open. */
export interface Viewer {
  id: string;
  isAdmin: boolean;
}

/**
 * The request that a form stands for. All that follows from the policy is taken from the policy as it is now, because
 * the server refuses a request that was made for an earlier state of it.
 */
export function buildRequest(
  form: TimeOffRequest,
  policy: TimeOffPolicy,
  viewer: Viewer,
  available: number,
): TimeOffRequest {
  const { timeUnit } = policy;
  const requiresApproval = policy.requiresApproval && !viewer.isAdmin;
  const request: TimeOffRequest = {
    ...form,
    ...(timeUnit === 'hours'
      ? { spanOfDay: null }
      : { spanOfDay: form.spanOfDay ?? 'full', startTime: null, endTime: null }),
    policy: policy.id,
    timeUnit,
    endDate: form.endDate || form.startDate,
    requiresApproval,
    approvalStatus: requiresApproval ? 'pending' : 'approved',
    approvedBy: policy.requiresApproval && viewer.isAdmin ? viewer.id : '',
  };
  const { days, dailyBalance, balanceUsed } = getBalancesFromRequest(request, available, timeUnit);
  return { ...request, days, dailyBalance, balanceUsed };
}

/** What choosing a policy changes in the form. */
export const choosePolicy = ({ id, timeUnit }: TimeOffPolicy): Partial<TimeOffRequest> =>
  timeUnit === 'days'
    ? { policy: id, spanOfDay: 'full', startTime: null, endTime: null }
    : { policy: id, spanOfDay: null };

/** Without its seconds, which would cost 09:00:40 to 17:00:10 its eighth hour. */
export function toRequestTime(picked: DateInput): string | null {
  const time = parseTime(picked);
  return time && toLongTimeText(startOfMinute(time));
}

export const isComplete = ({ startDate, timeUnit, startTime, endTime }: TimeOffRequest): boolean =>
  !!startDate && (timeUnit !== 'hours' || (!!startTime && !!endTime));

/** Why a request cannot be submitted, as the form tells it; `others` are the submitter's requests on its days. */
export function findObstacle(
  request: TimeOffRequest,
  policy: TimeOffPolicy,
  available: number,
  others: readonly TimeOffRequest[],
  viewer: Viewer,
) {
  // Somebody may have been taken off it while their form was open.
  const isOffered = viewer.isAdmin || (policy.assignedEmployees?.includes(viewer.id) ?? true);
  if (policy.deleted || !isOffered) return 'timeOff:policy_unavailable';
  if (request.startDate && request.endDate >= request.startDate && !hasValidDays(request))
    return 'timeOff:too_many_days';
  if (isBookedTwice(request, others)) return 'timeOff:already_requested';
  return request.balanceUsed > available && !policy.allowNegativeBalance ? 'timeOff:insufficient_balance' : undefined;
}

/** What only a press on Submit tells, by its name in the "errors" texts. */
export function findOrderError(request: TimeOffRequest) {
  if (request.endDate < request.startDate) return 'end_date_before_start_time';
  return request.timeUnit === 'hours' && !hasValidTimes(request) ? 'end_time_before_start_time' : undefined;
}

/** A request that waited, or that the server denied, has a decision to show whatever its policy asks today. */
export const showsApproval = (request: TimeOffRequest, policy: TimeOffPolicy | undefined): boolean =>
  request.requiresApproval || request.approvalStatus === 'pending' || !!policy?.requiresApproval;

/** Deleting gives the balance back, which a member must not get for leave that was paid out. */
export const canDelete = (request: TimeOffRequest, viewer: Viewer): boolean =>
  viewer.isAdmin || (request.submittedBy === viewer.id && !hasPaidDays(request));
