import { constructWebUrl, followPageLink, isValidEmail, parseUrl } from './links';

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

const maps = 'intent://maps.example/place?q=a&z=1#Intent;scheme=https;package=com.example.maps;';
test.each([
  ['https://a.example/#Intent;scheme=file;', { page: 'https://a.example/#Intent;scheme=file;' }],
  ['about:srcdoc', { page: 'about:srcdoc' }],
  [`${maps}S.browser_fallback_url=50%;end`, { page: 'https://maps.example/place?q=a&z=1' }],
  ['tel:+49123', { app: 'tel:+49123' }],
  ['MAILTO:ann@a.example', { app: 'MAILTO:ann@a.example' }],
  [`${maps}end;`, { page: 'https://maps.example/place?q=a&z=1' }],
  [
    `${maps}S.browser_fallback_url=https%3A%2F%2Fmaps.example%2F%3Fq%3Da%2520b%26web%3D1;end;`,
    { page: 'https://maps.example/?q=a%20b&web=1' },
  ],
  [`${maps}S.browser_fallback_url=javascript%3Aalert(1);end;`, { page: 'https://maps.example/place?q=a&z=1' }],
  [`${maps}S.browser_fallback_url=%E0%A4%A;end;`, { page: 'https://maps.example/place?q=a&z=1' }],
  ['intent://x#Intent;scheme=file;end;', {}],
  ['intent:#Intent;component=com.example/.Secret;end;', {}],
  ['file:///data/user/0/store.db', {}],
  ['javascript:alert(1)', {}],
  ['content://contacts', {}],
])('a link on a page inside the app: %s', (link, target) => {
  expect(followPageLink(link)).toEqual(target);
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
