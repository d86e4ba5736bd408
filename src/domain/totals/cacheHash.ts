interface TotalsScope {
  companyPin: string;
  /** First and last day. */
  start: string;
  end: string;
  role?: string | null;
  job?: string | null;
  employee?: string | null;
}

/** Names the document in which the server keeps the totals of a scope: app and server must write the same text. */
export function buildWorkDayTotalsCacheHash({ companyPin, start, end, role, job, employee }: TotalsScope): string {
  return JSON.stringify({
    companyPin,
    start,
    end,
    role: role ?? null,
    job: job ?? null,
    employee: employee ?? null,
  });
}
