import type { Caller, DatabaseChange, Json, Store } from '../contracts';
import { openRecords } from '../records';

/** On how many days people have saved hours in a company, by this server's clock. */
interface Work {
  days: number;
  latest: string;
}

/** Whoever wants to pass for a company at work has to come back on as many. */
export const DAYS_OF_WORK = 5;

export interface Standing {
  /** To be told of what was written to the Realtime Database, and by whom. */
  follow(changes: readonly DatabaseChange[], caller: Caller): void;
  /** On how many days people have saved hours in a company, until it is at work. */
  daysOf(company: string): number;
  /** Vouches for a company, whatever it has done so far. */
  vouch(company: string): Promise<void>;
}

/**
 * Anybody can sign up, found companies and join them with further accounts. So all are strangers but companies in which
 * people have worked for some days, and whoever those have taken in: the server keeps its room for them.
 */
export function openStanding(store: Store, read: (path: readonly string[]) => Json): Standing {
  const companies = openRecords<Work>(store, 'working_companies');
  const daysOf = (company: string) => companies.all.get(company)?.days ?? 0;
  const isAtWork = (company: string) => daysOf(company) >= DAYS_OF_WORK;
  const childrenOf = (...path: string[]) => Object.keys(read(path) ?? {});

  function trust(company: string): void {
    for (const holder of [company, ...childrenOf('CompaniesUsers', company)]) store.room.trust(holder);
  }

  function save(company: string, work: Work): Promise<void> {
    const saved = companies.set(company, work);
    if (isAtWork(company)) trust(company);
    return saved;
  }

  function noteWork(company: string): void {
    const latest = new Date().toISOString().slice(0, 10);
    const work = companies.all.get(company);
    if (!isAtWork(company) && work?.latest !== latest) void save(company, { days: (work?.days ?? 0) + 1, latest });
  }

  // Before this was counted, the days on which a company has hours told as much.
  if (!store.get('working companies')) {
    void store.write(() => store.set('working companies', 'known'));
    for (const company of childrenOf('RecordedDates')) {
      void save(company, { days: childrenOf('RecordedDates', company).length, latest: '' });
    }
  }
  for (const company of companies.all.keys()) if (isAtWork(company)) trust(company);

  return {
    follow(changes, caller) {
      for (const [[branch, company, person], value] of changes) {
        if (value === null || !company) continue;
        if (branch === 'WorkDaysMaster' && caller !== 'admin') noteWork(company);
        if (branch === 'CompaniesUsers' && person && isAtWork(company)) store.room.trust(person);
      }
    },
    daysOf,
    vouch: (company) => save(company, { days: DAYS_OF_WORK, latest: '' }),
  };
}
