/** The mark of paid work: the day of payment, "YYYY-MM-DD", on a work day and, per employee, on a holiday. */
export type PayMark = string;

/** A person's marks of holidays off and of leave, by day. False takes a mark back. */
export interface DayOffMarks {
  holidays?: Record<string, PayMark | false>;
  /** By request. */
  leave?: Record<string, Record<string, PayMark | false>>;
}
