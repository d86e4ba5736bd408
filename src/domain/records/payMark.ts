/** The mark of paid work: the day of payment, "YYYY-MM-DD", on a work day and, per employee, on a holiday. */
export type PayMark = string;

/** What one payment marks of a person. False takes a mark back. */
export interface PayMarks {
  /** By id. */
  workDays?: Record<string, PayMark | false>;
  /** By day. */
  holidays?: Record<string, PayMark | false>;
  /** By request, then by day. */
  leave?: Record<string, Record<string, PayMark | false>>;
}
