/** What the server knows of one day of a company: ids and durations, never costs. */
export interface RecordedDate {
  /** "YYYY-MM-DD". */
  date?: string;
  /** Work-day ids by employee. */
  user?: Record<string, string[]>;
  userTotals?: Record<string, RecordedDuration>;
  /** Work-day ids by job. */
  job?: Record<string, string[]>;
  /** By job, then employee. */
  jobTotals?: Record<string, Record<string, RecordedDuration>>;
  /** Ids of the schedules standing on the day. */
  schedule?: {
    user?: Record<string, string[]>;
    job?: Record<string, string[]>;
  };
  /** Time off by employee; only whether a list has entries matters. */
  timeOff?: Record<string, unknown[]>;
}

/** Milliseconds. */
export interface RecordedDuration {
  duration: number;
}
