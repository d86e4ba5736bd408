import { errorHasCode, extractError, firebaseErrorToMessage } from './errors';

test.each([
  ['invalid-pin', 'invalid-pin'],
  [Object.assign(new Error('Request failed'), { response: { data: { code: 'no-access' } } }), 'no-access'],
  [Object.assign(new Error('Request failed'), { response: { data: {} } }), 'Request failed'],
  [Object.assign(new Error('Function failed'), { details: { code: 'no-place' } }), 'no-place'],
  [new Error(''), ''],
  [{ message: 'odd' }, 'odd'],
  [{ message: '' }, 'default_error'],
  [undefined, 'default_error'],
])('%o gives %j', (error, text) => {
  expect(extractError(error)).toBe(text);
});

test('sign-in errors have texts of their own, all others share one', () => {
  const t = (key: string) => key;
  const codes = ['auth/wrong-password', 'auth/too-many-requests', 'auth/other', 'toString', undefined];
  expect(codes.map((code) => firebaseErrorToMessage({ code }, t))).toEqual([
    'translation:auth_wrong_password',
    'translation:auth_too_many_requests',
    'errors:common_message',
    'errors:common_message',
    'errors:common_message',
  ]);
  expect(firebaseErrorToMessage(undefined, t)).toBe('errors:common_message');
});

test('errors are told apart by their fields', () => {
  expect([errorHasCode('code'), errorHasCode(null), errorHasCode({ code: '' })]).toEqual([false, false, true]);
});
