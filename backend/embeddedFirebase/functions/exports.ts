import { isRecord } from '../http';

export type Run = (...inputs: unknown[]) => unknown;

export interface Trigger {
  name: string;
  source: 'database' | 'firestore';
  pattern: readonly string[];
  /** When it fires: "written" stands for the other three. */
  change: 'written' | 'created' | 'updated' | 'deleted';
  eventType: string;
  /** By the label "urgent". */
  isUrgent: boolean;
  run: Run;
}

export interface Schedule {
  name: string;
  times: string;
  timeZone: string | undefined;
  run: Run;
}

/** What a module written for firebase-functions offers, by the kinds that run here. */
export interface Exports {
  calls: ReadonlyMap<string, Run>;
  pages: ReadonlyMap<string, Run>;
  schedules: readonly Schedule[];
  triggers: readonly Trigger[];
}

/** Every function carries a description of what it answers to, from which a deployment sets up the cloud. */
export function readExports(module: Readonly<Record<string, unknown>>): Exports {
  const calls = new Map<string, Run>();
  const pages = new Map<string, Run>();
  const schedules: Schedule[] = [];
  const triggers: Trigger[] = [];

  for (const [name, value] of Object.entries(module)) {
    if (!isFunction(value)) continue;
    const { __endpoint: endpoint, run = value } = value;
    if (!isRecord(endpoint) || !isFunction(run)) continue;
    const { callableTrigger, httpsTrigger, scheduleTrigger, eventTrigger, labels } = endpoint;
    if (callableTrigger) calls.set(name, run);
    else if (httpsTrigger) pages.set(name, value);
    else if (isRecord(scheduleTrigger)) schedules.push({ name, run, ...readTimes(scheduleTrigger) });
    else if (isRecord(eventTrigger)) {
      triggers.push({ name, run: value, isUrgent: 'urgent' in record(labels), ...readTrigger(name, eventTrigger) });
    } else throw new Error(`The function "${name}" waits for something that does not happen here.`);
  }
  return { calls, pages, schedules, triggers };
}

function readTimes({ schedule, timeZone }: Record<string, unknown>): Pick<Schedule, 'times' | 'timeZone'> {
  return { times: String(schedule), timeZone: typeof timeZone === 'string' ? timeZone : undefined };
}

function readTrigger(name: string, trigger: Record<string, unknown>): Omit<Trigger, 'name' | 'run' | 'isUrgent'> {
  const eventType = String(trigger.eventType);
  const filters = { ...record(trigger.eventFilters), ...record(trigger.eventFilterPathPatterns) };
  const [, source, change] = /\.(database|firestore)\..+\.(written|created|updated|deleted)$/.exec(eventType) ?? [];
  if ((source !== 'database' && source !== 'firestore') || !isChange(change)) {
    throw new Error(`The function "${name}" waits for "${eventType}", which does not happen here.`);
  }
  const path = source === 'database' ? filters.ref : filters.document;
  return { source, change, eventType, pattern: String(path).split('/').filter(Boolean) };
}

const isChange = (text: string | undefined): text is Trigger['change'] =>
  text === 'written' || text === 'created' || text === 'updated' || text === 'deleted';

const record = (value: unknown) => (isRecord(value) ? value : {});

function isFunction(value: unknown): value is Run & Record<string, unknown> {
  return typeof value === 'function';
}
