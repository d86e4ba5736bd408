import type { Holiday } from '../records/holiday';
import type { PayMark } from '../records/payMark';
import type { TimeOffRequest } from '../records/timeOff';

/** Whether the leave of a day has been paid. */
export const isLeavePaid = ({ paid, paidDays }: TimeOffRequest, day: string): boolean =>
  paid === 'paid' || Boolean(paidDays?.includes(day));

export const hasPaidDays = ({ paid, paidDays }: TimeOffRequest): boolean => !!paid || !!paidDays?.length;

/** The marks of a request once some of its days are paid, or their payment is taken back. */
export function payLeave(
  request: TimeOffRequest,
  marks: Readonly<Record<string, PayMark | false>>,
): Required<Pick<TimeOffRequest, 'paid' | 'paidDays'>> {
  const paidDays = request.days.filter((day) => Boolean(marks[day] ?? isLeavePaid(request, day)));
  return paidDays.length === request.days.length ? { paid: 'paid', paidDays: [] } : { paid: null, paidDays };
}

/** A holiday once one person is paid for it, or the payment is taken back. */
export function payHoliday(holiday: Holiday, userId: string, mark: PayMark | false): Holiday {
  const { [userId]: _, ...others } = holiday.paid ?? {};
  return { ...holiday, paid: mark ? { ...others, [userId]: mark } : others };
}
