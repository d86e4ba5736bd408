import { HttpsError, onCall } from 'firebase-functions/https';

/** The functions that the suite's server runs. */
export const echo = onCall(({ data, auth }) => ({ uid: auth?.uid ?? null, data }));

export const refuse = onCall(() => {
  throw new HttpsError('failed-precondition', 'not-now', { wait: 5 });
});

export const crash = onCall(() => {
  throw new Error('Not for the caller.');
});
