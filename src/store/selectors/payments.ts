import { createSelector } from 'reselect';
import type { WorkDay } from '@/domain/records/workDay';
import { payHoliday, payLeave } from '@/domain/timeOff/payMarks';
import type { RootState } from '../rootReducer';
import type { PaymentsState } from '../slices/payments';

// The marks of a payment reach their records one after the other. Laid over them, they show at once.

export const getPayments = (state: RootState) => state.payments.data;

export function layPayments(workDays: WorkDay[], payments: PaymentsState['data']): WorkDay[] {
  const findMark = ({ id, employeeID }: WorkDay) => payments.get(employeeID)?.marks.workDays?.[id];
  if (!workDays.some((workDay) => findMark(workDay) !== undefined)) return workDays;
  return workDays.map((workDay) => ({ ...workDay, paid: (findMark(workDay) ?? workDay.paid) || null }));
}

export const getHolidayCache = createSelector(
  [(state: RootState) => state.holidays.data, getPayments],
  (stored, payments) =>
    stored.withMutations((holidays) => {
      for (const [userId, { marks }] of payments) {
        for (const [day, mark] of Object.entries(marks.holidays ?? {})) {
          const holiday = holidays.get(day);
          if (holiday) holidays.set(day, payHoliday(holiday, userId, mark));
        }
      }
    }),
);

export const getTimeOffRequestCache = createSelector(
  [(state: RootState) => state.timeOff.requestCache, getPayments],
  (stored, payments) =>
    stored.withMutations((requests) => {
      for (const { marks } of payments.values()) {
        for (const [id, days] of Object.entries(marks.leave ?? {})) {
          const request = requests.get(id);
          if (request) requests.set(id, { ...request, ...payLeave(request, days) });
        }
      }
    }),
);
