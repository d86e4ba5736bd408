import { constructWebUrl, isValidEmail, parseUrl } from './links';

test.each([
  ['https://app.example/jobs/1?x=1&y=#top', 'app.example', '/jobs/1', { x: '1', y: '' }],
  ['HTTP://app.example:8080/a?x=1&x=2', 'app.example', '/', { x: '2' }],
  [
    'ovanto://open?deep_link_value=company_invite&flag&id=a%20b',
    null,
    '/',
    { deep_link_value: 'company_invite', id: 'a%20b' },
  ],
])('parseUrl(%s)', (url, host, pathname, searchParams) => {
  expect(parseUrl(url)).toEqual({ host, pathname, searchParams });
});

test('web addresses are opened securely', () => {
  const urls = ['https://a.example', 'http://a.example', 'a.example'];
  expect(urls.map(constructWebUrl)).toEqual(urls.map(() => 'https://a.example'));
});

test.each([
  ['ann+test.site@mail.example.com', true],
  ['ann.test+site@example.com', false],
  ['ann@example.c', false],
  ['ann@example', false],
  ['ann @example.com', false],
  ['ann@example.com\n', false],
])('isValidEmail(%j) is %s', (text, isValid) => {
  expect(isValidEmail(text)).toBe(isValid);
});
