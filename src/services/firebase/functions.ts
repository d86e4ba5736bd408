import { getFunctions, httpsCallable, type Functions } from 'firebase/functions';
import { settings } from '@/settings';
import { requireWritable } from '../server/writeLock';
import { firebaseApp, getEmbeddedServer } from './app';

/** They change nobody's records. */
const READS = ['loadCompanyInvites', 'getCompanyInviteLink', 'getWorkDayTotals', 'generateHereOAuthToken'];

let service: Functions | undefined;

/** Runs a function of the server. Failures come as the SDK's. */
export async function callFunction<Result>(name: string, data?: unknown): Promise<Result> {
  if (!READS.includes(name)) requireWritable();
  service ??= getFunctions(firebaseApp(), getLocation());
  return (await httpsCallable<unknown, Result>(service, name)(data)).data;
}

function getLocation(): string | undefined {
  if (settings.FIREBASE) return undefined;
  return `${getEmbeddedServer().origin}/${firebaseApp().options.projectId}/us-central1`;
}
