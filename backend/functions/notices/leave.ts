import { LinkMessageTypes } from '@/domain/constants';
import { dayjs } from '@/domain/dates/dates';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import { readAdmins } from '../companies/membership';
import { giveNotice } from '../outgoing/notices';
import { membersAmong, nameOf } from './readers';

/** Tells admins of a request that waits for them, and its submitter that it was approved. */
export async function noticeLeave(pin: string, request: TimeOffRequest | undefined): Promise<void> {
  if (!request?.requiresApproval) return;
  const { id, approvalStatus, submittedBy, approvedBy, startDate, endDate } = request;
  const key = `leave-${id}-${approvalStatus}`;
  const [first, last] = [startDate, endDate || startDate].map((day) => dayjs(day).format('ll'));
  const days = first === last ? `${first}` : `${first} to ${last}`;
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
