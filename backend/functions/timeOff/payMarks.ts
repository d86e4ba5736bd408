import { FieldPath, FieldValue, type Transaction } from 'firebase-admin/firestore';
import type { Holiday } from '@/domain/records/holiday';
import type { PayMark } from '@/domain/records/payMark';
import { payLeave } from '@/domain/timeOff/payMarks';
import { deepEqual } from '@/domain/utils/collections';
import { createQueue } from '@/domain/utils/queue';
import { readRecord } from '../companies/records';
import { requestsOf } from '../days/leaveMarks';
import { onValueWritten } from '../shared/events';
import { collection, database, firestore } from '../shared/firebase';

// A payment is one write: the marks of holidays and leave come beside those of the work days, which their records have by then.
// From there they go to the records that everybody reads. Each is read while its record is locked, so that of two marks the later one stands. A mark
// that has been handed on is removed: the same one may come again, for a holiday that was deleted and made anew.

/** Side by side, the payments of a whole crew for one holiday would have each other begin anew, for seconds. */
const queue = createQueue();

export const holidayPaid = onValueWritten('/PayMarks/{pin}/{uid}/holidays/{day}', async ({ params, data }) => {
  if (!data.after.exists()) return;
  const { pin, uid, day } = params;
  const holiday = collection<Holiday>(`CompanyHolidays/${pin}/Holidays`).doc(day);
  await queue(holiday.path, () =>
    handOn<PayMark | false>(`PayMarks/${pin}/${uid}/holidays/${day}`, async (readMark, transaction) => {
      const isThere = (await transaction.get(holiday)).exists;
      const mark = await readMark();
      if (isThere && mark !== null) {
        transaction.update(holiday, new FieldPath('paid', uid), mark || FieldValue.delete());
      }
    }),
  );
});

export const leavePaid = onValueWritten('/PayMarks/{pin}/{uid}/leave/{id}', async ({ params, data }) => {
  if (!data.after.exists()) return;
  const { pin, uid, id } = params;
  const reference = requestsOf(pin).doc(id);
  await handOn<Record<string, PayMark | false>>(
    `PayMarks/${pin}/${uid}/leave/${id}`,
    async (readMarks, transaction) => {
      const request = (await transaction.get(reference)).data();
      const marks = await readMarks();
      if (request?.submittedBy === uid && marks) transaction.update(reference, payLeave(request, marks));
    },
  );
});

export const workDaysPaid = onValueWritten('/PayMarks/{pin}/{uid}/workDays', async ({ params, data }) => {
  if (data.after.exists()) await remove(`PayMarks/${params.pin}/${params.uid}/workDays`, data.after.val());
});

async function handOn<Mark>(
  path: string,
  write: (read: () => Promise<Mark | null>, transaction: Transaction) => Promise<void>,
): Promise<void> {
  let handed: Mark | null = null;
  await firestore.runTransaction((transaction) =>
    write(async () => (handed = await readRecord<Mark>(path)), transaction),
  );
  // What has come meanwhile has its own call.
  if (handed !== null) await remove(path, handed);
}

const remove = (path: string, handed: unknown) =>
  database.ref(path).transaction((mark) => (deepEqual(mark, handed) ? null : mark));
