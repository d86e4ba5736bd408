import { getRandomValues } from 'expo-crypto';

// Record ids need a secure random source, which the phones' script engine lacks.
if (!globalThis.crypto?.getRandomValues) Object.assign(globalThis, { crypto: { getRandomValues } });
