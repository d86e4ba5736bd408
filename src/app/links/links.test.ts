import type { NavigationStack } from '@/store/selectors';
import { acceptsLink, readAppAddress, readAttribution, readPageAddress } from './links';

const hosts = ['ovanto.example'];
const verification = (mode: string) => `/verification?deep_link_value=verification&mode=${mode}&oobCode=x-1_Y`;

test.each<[string, unknown, string]>([
  [
    verification('resetPassword'),
    ['verification', { mode: 'resetPassword', oobCode: 'x-1_Y' }],
    'auth registration admin employee',
  ],
  [
    verification('verifyEmail'),
    ['verification', { mode: 'verifyEmail', oobCode: 'x-1_Y' }],
    'registration admin employee',
  ],
  [verification('signIn'), undefined, ''],
  ['/verification?deep_link_value=verification&mode=verifyEmail', undefined, ''],
  ['/email_invite?deep_link_value=email_invite', ['manage-companies'], 'registration admin employee'],
  ['/employee_invite?deep_link_value=employee_invite', ['join-company-pin'], 'registration admin employee'],
  ['/link_employee?deep_link_value=link_employee', ['link-employee', { placement: 'deeplink' }], 'admin'],
  [
    '/company_invite?deep_link_value=company_invite&deep_link_sub1=u1',
    ['create-company-profile', { linkId: 'u1' }],
    'registration admin employee',
  ],
  ['/company_invite?deep_link_value=company_invite', undefined, ''],
  ['/?deep_link_value=toString', undefined, ''],
])('%s', (address, route, stacks) => {
  const url = `https://ovanto.example${address}`;
  const link = readPageAddress(url);
  expect(link?.route).toEqual(route);
  const all: NavigationStack[] = [undefined, 'load', 'auth', 'registration', 'admin', 'employee'];
  expect(all.filter((stack) => link && acceptsLink(stack, link)).join(' ')).toBe(stacks);
  // The system, the app's own scheme and the attribution service lead to the same screen.
  expect(readAppAddress(url, hosts)).toEqual(link);
  expect(readAppAddress(`ovanto:/${address}`, [])).toEqual(link);
  expect(readAttribution({ deepLinkStatus: 'FOUND', data: { link: url } }, hosts)).toEqual(link);
});

test('links that are not for the app', () => {
  expect(readAppAddress('https://elsewhere.example/email_invite', hosts)).toBeUndefined();
  expect(readAppAddress('https://ovanto.example/', hosts)).toBeUndefined();
  // A page's own address opens its screen already.
  expect(readPageAddress('https://ovanto.example/verification?mode=verifyEmail&oobCode=x')).toBeUndefined();
  const data = { deep_link_value: 'email_invite' };
  expect(readAttribution({ deepLinkStatus: 'NOT_FOUND', data }, hosts)).toBeUndefined();
  expect(readAttribution({ deepLinkStatus: 'FOUND', data }, hosts)?.route).toEqual(['manage-companies']);
});
