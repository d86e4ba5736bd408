import type { Persistence, ReactNativeAsyncStorage } from 'firebase/auth';

declare module 'firebase/auth' {
  /** Exists on phones only, which the package's types leave out. */
  export function getReactNativePersistence(storage: ReactNativeAsyncStorage): Persistence;
}
