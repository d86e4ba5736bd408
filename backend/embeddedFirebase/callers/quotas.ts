import type { Caller } from '../contracts';
import { createLimit, type Limit } from '../limits';

const MEGABYTE = 1024 * 1024;
const DAY = 24 * 60;

// Anybody can sign up, and both databases live in memory. A clock-in has about 5 kB.
const records = createLimit(32 * MEGABYTE, DAY);
const files = createLimit(2048 * MEGABYTE, DAY);

/** Counts what an account stores in the databases; false when it is more than a day allows. */
export const mayStore = (caller: Caller, bytes: number) => spend(records, caller, bytes);

/** The same for uploads. */
export const mayUpload = (caller: Caller, bytes: number) => spend(files, caller, bytes);

export const QUOTA_USED = 'This account has stored as much as a day allows.';

const spend = (limit: Limit, caller: Caller, bytes: number) =>
  caller === null || caller === 'admin' || limit.use(caller.sub, bytes);
