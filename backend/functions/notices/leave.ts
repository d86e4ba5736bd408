import { LinkMessageTypes } from '@/domain/constants';
import { dayjs } from '@/domain/dates/dates';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import { deepEqual } from '@/domain/utils/collections';
import { readAdmins } from '../companies/membership';
import { giveNotice } from '../outgoing/notices';
import { membersAmong, nameOf } from './readers';

/**
 * Tells admins of a request that waits for them, and its submitter that it was approved. Leave that nobody has to approve is
 * told to the admins at once.
 */
export async function noticeLeave(
  pin: string,
  before: TimeOffRequest | undefined,
  request: TimeOffRequest | undefined,
): Promise<void> {
  if (!request || (before && isPayment(before, request))) return;
  const { id, requiresApproval, approvalStatus, submittedBy, approvedBy, startDate, endDate } = request;
  const key = `leave-${id}-${approvalStatus}`;
  const [first, last] = [startDate, endDate || startDate].map((day) => dayjs(day).format('ll'));
  const days = first === last ? `${first}` : `${first} to ${last}`;
  if (!requiresApproval) {
    const admins = await readAdmins(pin);
    // What admins enter for themselves needs no approval either.
    if (approvalStatus !== 'approved' || admins.includes(submittedBy)) return;
    const body = `${await nameOf(pin, submittedBy)} takes time off: ${days}`;
    const data = { type: LinkMessageTypes.approvedTimeOffRequest };
    await giveNotice(key, { company: pin, title: 'Time off', body, data }, admins);
    return;
  }
  if (approvalStatus === 'pending') {
    const admins = (await readAdmins(pin)).filter((uid) => uid !== submittedBy);
    const body = `${await nameOf(pin, submittedBy)} asks for time off: ${days}`;
    const data = { type: LinkMessageTypes.pendingTimeOffRequest };
    await giveNotice(key, { company: pin, title: 'Time off request', body, data }, admins);
  }
  if (approvalStatus === 'approved') {
    const readers = await membersAmong(pin, [submittedBy], approvedBy);
    const data = { type: LinkMessageTypes.approvedTimeOffRequest };
    await giveNotice(key, { company: pin, title: 'Time off approved', body: days, data }, readers);
  }
}

/** Often so long after the approval that the notice about that is forgotten, and would go out again. */
const isPayment = (before: TimeOffRequest, after: TimeOffRequest): boolean =>
  before.paid !== after.paid || !deepEqual(before.paidDays, after.paidDays);
