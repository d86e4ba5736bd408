import { signOut } from 'firebase/auth';
import { httpsCallable } from 'firebase/functions';
import { equal, fails } from './expect';
import type { Suite } from './types';

export const functionsSuite: Suite = (connect) => [
  [
    'functions: a callable knows its caller, and its errors keep code and details',
    async () => {
      const { auth, functions, uid } = await connect();
      const echo = httpsCallable(functions, 'echo');
      equal((await echo({ list: [1, null, 'ü'] })).data, { uid, data: { list: [1, null, 'ü'] } });
      const error: { code?: string; message?: string; details?: unknown } = await httpsCallable(
        functions,
        'refuse',
      )().then(
        () => ({}),
        (caught) => caught,
      );
      equal([error.code, error.message, error.details], ['functions/failed-precondition', 'not-now', { wait: 5 }]);
      await fails(httpsCallable(functions, 'crash')(), 'internal');
      await fails(httpsCallable(functions, 'missing')(), 'not-found');
      await signOut(auth);
      equal((await echo()).data, { uid: null, data: null });
    },
  ],
];
