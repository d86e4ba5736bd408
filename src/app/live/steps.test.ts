import { Features } from '@/domain/constants';
import { MINUTE_MS } from '@/domain/dates/dates';
import { type LiveValues, nextSteps, type Step } from './steps';

const features = {
  [Features.TIMESHEETS]: true,
  [Features.SCHEDULING]: true,
  [Features.GPS]: true,
  [Features.TIME_OFF]: true,
  [Features.PHOTO_TIME_CLOCK]: true,
};
const nobody: LiveValues = {
  userId: null,
  companyPin: '',
  isAdmin: false,
  features,
  connected: true,
  signInSuccesses: 0,
  rolesError: null,
  companyAccessError: null,
  companyInvitesError: null,
  appState: 'active',
  appStateSince: 0,
};
const ann = { ...nobody, userId: 'ann' };
const worker = { ...ann, companyPin: 'a' };
const admin = { ...worker, isAdmin: true };
const away = { ...worker, appState: 'background', appStateSince: 0 };
const offline = { ...worker, connected: false };
const signIn: Step[] = ['loadCompanyInvites', 'listenToCompanyAccess'];

test.each<[string, LiveValues | undefined, Partial<LiveValues>, Step[]]>([
  ['starts signed out', undefined, nobody, []],
  ['starts with a company', undefined, admin, [...signIn, 'enterCompany', 'listenToCompany', 'listenAsAdmin']],
  ['signs in', nobody, ann, signIn],
  ['chooses a company', ann, worker, ['enterCompany', 'listenToCompany']],
  [
    'switches to a company as a worker',
    admin,
    { ...worker, companyPin: 'b' },
    ['leaveCompany', 'clearCompanyRecords', 'enterCompany', 'listenToCompany'],
  ],
  ['leaves the company', worker, ann, ['leaveCompany', 'clearCompanyRecords']],
  ['signs out', admin, nobody, ['stopCompanyAccess', 'leaveCompany']],
  ['is gone while a company is still held', worker, { ...worker, userId: null }, ['stopCompanyAccess', 'leaveCompany']],
  [
    'looks at the company as another member',
    admin,
    { ...worker, userId: 'eve' },
    ['stopCompanyAccess', 'stopAdminListeners', ...signIn, 'listenToCompany'],
  ],
  ['becomes an admin', worker, admin, ['listenAsAdmin']],
  ['is no admin any more', admin, worker, ['stopAdminListeners']],
  ['gets another feature as an admin', admin, { ...admin, features: { ...features } }, ['listenAsAdmin']],
  ['gets another feature as a worker', worker, { ...worker, features: { ...features } }, []],
  ['signs in after a failure', ann, { ...ann, companyInvitesError: 'x', signInSuccesses: 1 }, signIn],
  ['signs in without one', ann, { ...ann, signInSuccesses: 1 }, []],
  ['is online again', offline, worker, []],
  ['is online again without roles', { ...offline, rolesError: 'x' }, { ...worker, rolesError: 'x' }, ['loadRoles']],
  ['is online again without companies', offline, { ...worker, companyAccessError: 'x' }, ['listenToCompanyAccess']],
  ['comes back soon', away, { ...worker, appStateSince: 16 * MINUTE_MS - 1 }, []],
  ['comes back late', away, { ...worker, appStateSince: 16 * MINUTE_MS }, ['listenToCompany']],
  ['goes away late', worker, { ...away, appStateSince: 16 * MINUTE_MS }, []],
])('somebody %s', (_, before, now, steps) => {
  expect(nextSteps(before, { ...nobody, ...now })).toEqual(steps);
});
