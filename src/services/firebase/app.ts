import { initializeApp, type FirebaseApp } from 'firebase/app';
import { settings, type FirebaseSettings } from '@/settings';
import { getServerUrl } from '../server/serverUrl';

let app: FirebaseApp | undefined;

export const firebaseApp = (): FirebaseApp => (app ??= initializeApp(getFirebaseSettings()));

/** Those of the Firebase project, or such that name the embedded backend. */
export function getFirebaseSettings(): FirebaseSettings {
  if (settings.FIREBASE) return settings.FIREBASE;
  const { protocol, hostname, port } = getEmbeddedServer();
  return {
    apiKey: 'embedded',
    projectId: 'ovanto',
    appId: '1:1:web:1',
    storageBucket: 'ovanto.appspot.com',
    databaseURL: `${protocol}//${hostname}:${port}?ns=ovanto`,
  };
}

interface EmbeddedServer {
  protocol: string;
  hostname: string;
  port: number;
  /** With the port, unless it is the protocol's own. */
  host: string;
  origin: string;
  isSecure: boolean;
}

/** Where the embedded backend answers. To be asked only without a Firebase project. */
export function getEmbeddedServer(): EmbeddedServer {
  const { protocol, hostname, port, host, origin } = new URL(getServerUrl());
  const isSecure = protocol === 'https:';
  return { protocol, hostname, port: Number(port || (isSecure ? 443 : 80)), host, origin, isSecure };
}
