import type { ChangeEvent, Json, StoredDocument } from '../contracts';
import { timeText } from '../firestore/values/times';
import type { Trigger } from './exports';

/** Whether a trigger waits for this kind of change. */
export function concerns({ change }: Trigger, { before, after }: ChangeEvent): boolean {
  return change === 'written' || change === (before === null ? 'created' : after === null ? 'deleted' : 'updated');
}

/** The event in the form in which the cloud delivers it. Its id is the same at every attempt. */
export function toCloudEvent(event: ChangeEvent, { eventType }: Trigger, id: string, project: string): object {
  const common = {
    specversion: '1.0',
    id,
    type: eventType,
    source: `//local/projects/${project}`,
    time: new Date().toISOString(),
    location: 'local',
  };
  if (event.source === 'database') {
    const { path, before, after } = event;
    const data = { data: before, delta: difference(before, after) };
    return { ...common, ref: path, instance: project, firebasedatabasehost: 'localhost', data };
  }
  const document = (stored: StoredDocument | null) =>
    stored && {
      name: `projects/${project}/databases/(default)/documents/${stored.path}`,
      fields: stored.fields,
      createTime: timeText(stored.created),
      updateTime: timeText(stored.updated),
    };
  return {
    ...common,
    datacontenttype: 'application/json',
    project,
    database: '(default)',
    namespace: '(default)',
    document: event.path,
    data: { value: document(event.after), oldValue: document(event.before) },
  };
}

/** What must be laid over the old value to get the new one; what goes away is null. */
function difference(before: Json, after: Json): Json {
  if (!isBranch(before) || !isBranch(after)) return after;
  const gone = Object.keys(before).filter((name) => !Object.hasOwn(after, name));
  const kept = Object.entries(after).map(([name, value]) => [name, difference(before[name] ?? null, value)] as const);
  return Object.fromEntries([...gone.map((name) => [name, null] as const), ...kept]);
}

const isBranch = (value: Json): value is { [key: string]: Json } => typeof value === 'object' && value !== null;
