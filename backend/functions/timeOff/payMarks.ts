import { FieldPath, FieldValue } from 'firebase-admin/firestore';
import type { Holiday } from '@/domain/records/holiday';
import type { DayOffMarks } from '@/domain/records/payMark';
import { payLeave } from '@/domain/timeOff/payMarks';
import { readRecord } from '../companies/records';
import { requestsOf } from '../days/leaveMarks';
import { onValueWritten } from '../shared/events';
import { collection, firestore } from '../shared/firebase';

// A payment is one write: the marks of holidays and leave lie beside those of the work days. From there they go to the
// records that everybody reads. Each is read while its record is locked, so that of two marks the later one stands.

export const holidayPaid = onValueWritten('/PayMarks/{pin}/{uid}/holidays/{day}', async ({ params }) => {
  const { pin, uid, day } = params;
  const holiday = collection<Holiday>(`CompanyHolidays/${pin}/Holidays`).doc(day);
  await firestore.runTransaction(async (transaction) => {
    if (!(await transaction.get(holiday)).exists) return;
    const mark = await readRecord<string | false>(`PayMarks/${pin}/${uid}/holidays/${day}`);
    if (mark !== null) transaction.update(holiday, new FieldPath('paid', uid), mark || FieldValue.delete());
  });
});

export const leavePaid = onValueWritten('/PayMarks/{pin}/{uid}/leave/{id}', async ({ params: { pin, uid, id } }) => {
  const reference = requestsOf(pin).doc(id);
  await firestore.runTransaction(async (transaction) => {
    const request = (await transaction.get(reference)).data();
    const marks = await readRecord<NonNullable<DayOffMarks['leave']>[string]>(`PayMarks/${pin}/${uid}/leave/${id}`);
    if (request?.submittedBy === uid && marks) transaction.update(reference, payLeave(request, marks));
  });
});
