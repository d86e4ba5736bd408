import type { TimeOffPolicy, TimeOffRequest } from '@/domain/records/timeOff';
import { generateDefaultTimeOffRequestState } from '@/domain/timeOff/requests';
import { generateDefaultTimeOffPolicyState } from '../policies/policyForm';
import {
  buildRequest,
  canDelete,
  choosePolicy,
  findObstacle,
  findOrderError,
  showsApproval,
  toRequestTime,
} from './requestForm';

const inDays: TimeOffPolicy = { ...generateDefaultTimeOffPolicyState(), balance: 10 };
const inHours: TimeOffPolicy = { ...inDays, id: 'hours', timeUnit: 'hours' };
const member = { id: 'ann', isAdmin: false };
const admin = { id: 'bob', isAdmin: true };
const form = { ...generateDefaultTimeOffRequestState('ann'), startDate: '2024-03-08', endDate: '2024-03-11' };
const build = (fields: Partial<TimeOffRequest>, policy = inDays) =>
  buildRequest({ ...form, ...fields }, policy, member, 10);
const times = (start: string, end: string) => ({
  startTime: toRequestTime(`2024-03-01T${start}-05:00`),
  endTime: toRequestTime(`2024-03-01T${end}-05:00`),
});

test.each([
  [member, true, { requiresApproval: true, approvalStatus: 'pending', approvedBy: '' }],
  [member, false, { requiresApproval: false, approvalStatus: 'approved', approvedBy: '' }],
  [admin, true, { requiresApproval: false, approvalStatus: 'approved', approvedBy: 'bob' }],
  [admin, false, { requiresApproval: false, approvalStatus: 'approved', approvedBy: '' }],
])('entered by %o where approval is required: %s', (viewer, requiresApproval, expected) => {
  // Friday to Monday are four days.
  expect(buildRequest(form, { ...inDays, requiresApproval }, viewer, 10)).toMatchObject({
    ...expected,
    balanceUsed: 4,
  });
});

test.each([
  ['09:00:40', '17:00:10', 8, undefined],
  ['09:00:00', '16:30:00', 7, undefined],
  ['09:00:40', '09:00:10', 0, undefined],
  ['09:00:00', '08:59:00', 0, 'end_time_before_start_time'],
])('%s to %s counts %i hours', (start, end, balanceUsed, error) => {
  const request = build({ ...times(start, end), endDate: '' }, inHours);
  expect([request.balanceUsed, findOrderError(request)]).toEqual([balanceUsed, error]);
});

test('leave in days carries no times, whether the policy was changed in the form or by an admin meanwhile', () => {
  const timed = { ...times('09:00:00', '12:00:00'), ...choosePolicy(inHours) };
  const expected = { startTime: null, endTime: null, spanOfDay: 'full' };
  expect({ ...timed, ...choosePolicy(inDays) }).toMatchObject(expected);
  expect(build(timed, { ...inHours, timeUnit: 'days' })).toMatchObject(expected);
});

test.each<[Partial<TimeOffRequest>, Partial<TimeOffPolicy>, string | undefined]>([
  [{ endDate: '2024-03-17' }, {}, undefined],
  [{ endDate: '2024-03-18' }, {}, 'timeOff:insufficient_balance'],
  [{ endDate: '2025-03-08' }, { allowNegativeBalance: true }, undefined],
  [{ endDate: '2025-03-09' }, { allowNegativeBalance: true }, 'timeOff:too_many_days'],
  [{ startDate: '2024-03-07' }, {}, 'timeOff:already_requested'],
  [{}, { deleted: true }, 'timeOff:policy_unavailable'],
  [{}, { assignedEmployees: ['somebody else'] }, 'timeOff:policy_unavailable'],
])('%o under %o is stopped by %s', (fields, rules, obstacle) => {
  const earlier = build({ id: 'earlier', startDate: '2024-03-07', endDate: '' });
  expect(findObstacle(build(fields), { ...inDays, ...rules }, 10, [earlier], member)).toBe(obstacle);
});

test('a request keeps its approval when the policy stops asking for it', () => {
  const relaxed = { ...inDays, requiresApproval: false };
  const requests = [build({}), { ...build({}), approvalStatus: 'denied' as const }, build({}, relaxed)];
  expect(requests.map((request) => showsApproval(request, relaxed))).toEqual([true, true, false]);
});

test('only admins delete leave that was paid out, if only in part', () => {
  expect(canDelete(build({}), member)).toBe(true);
  for (const paid of [build({ paid: 'paid' }), build({ paidDays: ['2024-03-08'] })]) {
    expect([canDelete(paid, member), canDelete(paid, admin)]).toEqual([false, true]);
  }
});
