import AsyncStorage from '@react-native-async-storage/async-storage';
import { settings } from '@/settings';
import { getFirebaseSettings } from './app';
import { getServerUrl } from '../server/serverUrl';

// A client of our own: the SDK's needs a database that only browsers have.

interface KnownValues {
  onboarding_theme: string;
  inactivity_threshold_days: number;
  by_invitation: boolean;
}

const readers: { [Name in keyof KnownValues]: (text: string) => KnownValues[Name] } = {
  onboarding_theme: String,
  inactivity_threshold_days: (text) => Number(text) || 0,
  by_invitation: (text) => text === 'yes',
};

type Values = Readonly<Record<string, string>>;

interface Installation {
  fid: string;
  refreshToken: string;
  token: string;
  expiresAt: number;
}

/** "TRUE" once this device has fetched values. */
const FETCHED_KEY = 'REMOTE_CONFIG';
const VALUES_KEY = 'REMOTE_CONFIG_VALUES';
const INSTALLATION_KEY = 'INSTALLATION';

let values: Values = {};

/** Brings the values of an earlier start back, or fetches the first ones. Answers whether there are new ones. */
export async function initRemoteConfig(): Promise<boolean> {
  const wasFetched = (await AsyncStorage.getItem(FETCHED_KEY).catch(() => null)) === 'TRUE';
  const stored = wasFetched ? await read<Values>(VALUES_KEY) : undefined;
  return stored ? activate(stored) : fetchRemoteConfig();
}

/** Fetches the current values and uses them from now on. Answers whether there are new ones. */
export async function fetchRemoteConfig(): Promise<boolean> {
  const { fid, token } = await getInstallation();
  const { apiKey, appId } = getFirebaseSettings();
  const { entries } = await post<{ entries?: Values }>(
    'https://firebaseremoteconfig.googleapis.com',
    `namespaces/firebase:fetch?key=${apiKey}`,
    { app_id: appId, app_instance_id: fid, app_instance_id_token: token },
  );
  if (!entries || !activate(entries)) return false;
  await write(VALUES_KEY, JSON.stringify(entries));
  await write(FETCHED_KEY, 'TRUE');
  return true;
}

/** A value in use; empty, 0 or false where the configuration has none. */
export const getRemoteConfigValue = <Name extends keyof KnownValues>(name: Name): KnownValues[Name] =>
  readers[name](values[name] ?? '');

export const getRemoteConfigValues = (): Values => values;

/** What names this device to the configuration's experiments. */
export const getInstallationToken = async (): Promise<string> => (await getInstallation()).token;

function activate(next: Values): boolean {
  const isNew = JSON.stringify(next) !== JSON.stringify(values);
  values = next;
  return isNew;
}

async function getInstallation(): Promise<Installation> {
  const stored = await read<Installation>(INSTALLATION_KEY);
  if (stored && stored.expiresAt > Date.now()) return stored;
  const installation = stored ? await renew(stored).catch(register) : await register();
  await write(INSTALLATION_KEY, JSON.stringify(installation));
  return installation;
}

interface Token {
  token: string;
  /** Such as "604800s". */
  expiresIn: string;
}

const INSTALLATIONS = 'https://firebaseinstallations.googleapis.com';
const SDK_VERSION = 'w:0.6.4';

async function register(): Promise<Installation> {
  const { fid, refreshToken, authToken } = await post<{ fid: string; refreshToken: string; authToken: Token }>(
    INSTALLATIONS,
    'installations',
    // The service gives an id to whoever sends none.
    { fid: '', authVersion: 'FIS_v2', appId: getFirebaseSettings().appId, sdkVersion: SDK_VERSION },
  );
  return { fid, refreshToken, ...readToken(authToken) };
}

async function renew({ fid, refreshToken }: Installation): Promise<Installation> {
  const token = await post<Token>(
    INSTALLATIONS,
    `installations/${fid}/authTokens:generate`,
    { installation: { appId: getFirebaseSettings().appId, sdkVersion: SDK_VERSION } },
    { Authorization: `FIS_v2 ${refreshToken}` },
  );
  return { fid, refreshToken, ...readToken(token) };
}

const readToken = ({ token, expiresIn }: Token) => ({
  token,
  expiresAt: Date.now() + Number.parseInt(expiresIn) * 1000,
});

/** The embedded backend answers for every service of Firebase. */
async function post<Answer>(service: string, path: string, body: object, headers = {}): Promise<Answer> {
  const { apiKey, projectId } = getFirebaseSettings();
  const host = settings.FIREBASE ? service : getServerUrl();
  const response = await fetch(`${host}/v1/projects/${projectId}/${path}`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', 'x-goog-api-key': apiKey, ...headers },
    body: JSON.stringify(body),
  });
  if (!response.ok) throw new Error(`Remote Config answered with status ${response.status}`);
  return response.json();
}

async function read<Value>(key: string): Promise<Value | undefined> {
  const text = await AsyncStorage.getItem(key).catch(() => null);
  return text ? JSON.parse(text) : undefined;
}

/** Without it the next start asks again. */
const write = (key: string, text: string) => AsyncStorage.setItem(key, text).catch(() => undefined);
