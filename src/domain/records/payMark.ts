/**
 * The mark of paid work: the day of payment, "YYYY-MM-DD", on a work day and, per employee, on a holiday.
 * Time-off requests only say "paid".
 */
export type PayMark = string;
