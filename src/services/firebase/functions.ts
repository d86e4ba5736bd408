import { getFunctions, httpsCallable, type Functions } from 'firebase/functions';
import { settings } from '@/settings';
import { firebaseApp, getEmbeddedServer } from './app';

let service: Functions | undefined;

/** Runs a function of the server. Failures come as the SDK's. */
export async function callFunction<Result>(name: string, data?: unknown): Promise<Result> {
  service ??= getFunctions(firebaseApp(), getLocation());
  return (await httpsCallable<unknown, Result>(service, name)(data)).data;
}

function getLocation(): string | undefined {
  if (settings.FIREBASE) return undefined;
  return `${getEmbeddedServer().origin}/${firebaseApp().options.projectId}/us-central1`;
}
