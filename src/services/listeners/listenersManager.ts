import { notify } from '../reporting/notify';
import { dropArrival, showArrival, showWaiting } from './arrivals';

/** Ids that several places use. All ids share one namespace. */
export const ListenerIds = {
  COMPANY_ACCESS: 'company_access',
  PENDING_TIME_OFF_REQUESTS: 'pending_time_off_requests',
  TIME_OFF_REQUESTS_PAGINATED: 'time_off_requests_paginated',
  WORK_DAY_TASKS: 'work_day_tasks',
  CLIENTS: 'clients',
  INVOICES: 'invoices',
  UNREAD_NOTIFICATIONS: 'unread_notifications',
} as const;

/** One person can be clocked in at several companies. */
export const getTimerListenerId = (companyPin: string, userId: string) => `work-day-timer-${companyPin}-${userId}`;

let count = 0;

/** For what several views may follow at the same time, each with an id of its own. */
export const uniqueListenerId = (name: string): string => `${name}-${++count}`;

export type Stop = () => void;
type HandleError = (error: Error) => void;

interface Listener<Value> {
  /** Begins to listen. An error ends it. */
  attach(onNext: (value: Value) => void, onError: HandleError): Stop;
  /** Gets the first answer as it comes, and of changes that come faster than screens should follow the newest only. */
  onNext(value: Value): void;
  /** For what is stored for moments only: each change comes at once. */
  isFleeting?: boolean;
  /** Called when attaching it anew has not helped often enough. */
  onError?: HandleError;
  onRemoved?(): void;
}

interface Entry extends Pick<Listener<never>, 'onError' | 'onRemoved'> {
  attach(): Stop;
  detach: Stop;
  retry?: ReturnType<typeof setTimeout>;
}

const RETRY_DELAY = 2000;
const RETRIES = 6;

const entries = new Map<string, Entry>();
/** Over the whole run: an id that keeps failing is not worth another round of attempts. */
const errors = new Map<string, number>();

/** Every live subscription of the app has an id here, so that all can end at once. */
const manager = {
  listenerExists: (id: string): boolean => entries.has(id),

  /** Replaces what listens under the id. The answer ends this listener, not one that replaced it. */
  addListener<Value>(id: string, { attach, onNext, isFleeting = false, ...handlers }: Listener<Value>): Stop {
    manager.removeListener(id);
    let hasAnswered = false;
    const take = (value: Value) => {
      if (entries.get(id) !== entry) return;
      const isFirst = !hasAnswered;
      hasAnswered = true;
      showArrival(entry, () => onNext(value), isFirst || isFleeting);
    };
    const entry: Entry = {
      ...handlers,
      attach: () => attach(take, (error) => retry(id, entry, error)),
      detach: () => {},
    };
    entries.set(id, entry);
    entry.detach = entry.attach();
    return () => {
      if (entries.get(id) === entry) manager.removeListener(id);
    };
  },

  removeListener(id: string): void {
    const entry = entries.get(id);
    if (!entry) return;
    entries.delete(id);
    clearTimeout(entry.retry);
    entry.detach();
    dropArrival(entry);
    entry.onRemoved?.();
  },

  removeAllListeners(except?: string): void {
    for (const id of entries.keys()) if (id !== except) manager.removeListener(id);
  },
};

export const getListenersManager = () => manager;

function retry(id: string, entry: Entry, error: Error): void {
  notify(error);
  if (entries.get(id) !== entry) return;
  const count = errors.get(id) ?? 0;
  if (count >= RETRIES) {
    showWaiting();
    return entry.onError?.(error);
  }
  errors.set(id, count + 1);
  clearTimeout(entry.retry);
  entry.retry = setTimeout(() => {
    entry.detach();
    entry.detach = entry.attach();
  }, RETRY_DELAY);
}
