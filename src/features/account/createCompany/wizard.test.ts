import { isAnswered, startWizard, toggleInterest, type Wizard, withCompany } from './wizard';

const owner = { id: 'ann', email: 'ann@people.test', name: null };
const start = startWizard(owner, 'DE', 'web', new Date('2026-12-20T05:42:26Z'));

test('the creation time is told in English, without the name of the zone', () => {
  expect(start.company.initDate).toMatch(/^(Sat|Sun) Dec \d\d 2026 \d\d:\d\d:26 GMT[+-]\d{4}$/);
});

test.each<[string, Wizard, boolean[]]>([
  ['nothing', start, [false, false, false, false, true]],
  ['spaces', withCompany(start, { name: '  ', displayName: ' ' }), [false, false, false, false, true]],
  [
    'everything',
    { ...withCompany(start, { name: ' Larkfield', displayName: 'Ann' }), role: 'owner', industry: 'Other' },
    [true, true, true, true, true],
  ],
])('with %s entered, the steps that may be left', (_entered, wizard, answered) => {
  expect(answered.map((_, step) => isAnswered(wizard, step))).toEqual(answered);
});

test('interests switch settings of the company on, and off again', () => {
  const all = (['scheduling', 'gps', 'time-off', 'photo-clock-in'] as const).reduce(toggleInterest, start);
  expect(all).toMatchObject({
    interests: ['scheduling', 'gps', 'time-off', 'photo-clock-in'],
    company: { locationEnabled: true, photoClockIn: true, photoClockOut: true, features: { scheduling: true } },
  });
  const dropped = (['gps', 'scheduling', 'photo-clock-in'] as const).reduce(toggleInterest, all);
  expect(dropped).toEqual({ ...start, interests: ['time-off'] });
});
