import Constants from 'expo-constants';

const PORT = 3000;

/** The machine that serves the bundle while the app is developed. */
export function getOwnServer(): string {
  const host = Constants.expoConfig?.hostUri?.split(':')[0] ?? 'localhost';
  return `http://${host}:${PORT}`;
}
