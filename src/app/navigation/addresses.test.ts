import { createAddresses } from './addresses';

const { read, write } = createAddresses([
  'dashboard',
  'planner',
  'job-planner',
  'company-details',
  'verification',
  'map',
  'work-days',
]);
const tab = (name: string, params = {}) => ({ routes: [{ name: 'dashboard', state: { routes: [{ name, params }] } }] });

test.each([
  ['/planner?date=2026-03-05', tab('planner', { date: '2026-03-05' })],
  ['/job-planner?jobId=j%201&workDays=%5Bobject%5D', { routes: [{ name: 'job-planner', params: { jobId: 'j 1' } }] }],
  ['/company-settings/', { routes: [{ name: 'company-details', params: {} }] }],
  ['/company-details', undefined],
  ['/map', undefined],
  ['/verification?deep_link_value=verification&mode=verifyEmail&oobCode=c', undefined],
  ['/verification?mode=verifyEmail', undefined],
  ['/constructor', undefined],
  ['/%E0%A4%A', undefined],
  ['//', undefined],
])('%s opens its screen', (address, state) => expect(read(address)).toEqual(state));

test.each([
  [tab('planner', { date: '2026-03-05', workDay: { id: 'w' } }), '/planner?date=2026-03-05'],
  [
    { routes: [{ name: 'dashboard', params: { screen: 'planner', params: { date: '2026-03-05' } } }] },
    '/planner?date=2026-03-05',
  ],
  [{ routes: [{ name: 'dashboard' }, { name: 'work-days', params: { workDays: [{}] } }] }, '/work-days'],
  [{ routes: [{ name: 'job-planner', params: { jobId: null } }] }, '/job-planner'],
  [{ routes: [{ name: 'verification', params: { mode: 'verifyEmail', oobCode: 'c' } }] }, '/verification'],
  [
    { routes: [{ name: 'verification', params: { mode: 'resetPassword', oobCode: 'c' } }] },
    '/verification?mode=resetPassword&oobCode=c',
  ],
  [
    { routes: [{ name: 'verification', params: { mode: 'resetPassword', oobCode: 'c', isUsed: true } }] },
    '/verification',
  ],
  [{ routes: [{ name: 'company-details' }] }, '/company-settings'],
  [{ routes: [{ name: 'map' }] }, '/'],
  [{ routes: [{ name: 'loading' }] }, undefined],
])('a screen shows its address without records and used codes', (state, address) => expect(write(state)).toBe(address));
