import { idsToRequest, peopleInRange } from './choices';

test.each([
  ['everybody, in any order', ['c', 'b', 'a', 'owner'], false],
  ['nobody', [], false],
  ['all but one', ['owner', 'a', 'b'], true],
  ['as many as there are, one of them laid off', ['owner', 'a', 'b', 'laid-off'], true],
])('a report of %s names its people: %j, %s', (_, chosen, isNamed) => {
  expect(idsToRequest(chosen, ['owner', 'a', 'b', 'c'])).toEqual(isNamed ? chosen : undefined);
});

test('a report of the only person with a role names them: the server also counts who had it before', () => {
  expect(idsToRequest(['cook'], ['cook'])).toEqual(['cook']);
});

test('a report names who has left as long as they have something in its days', () => {
  const everybody = [
    { id: 'ann', name: 'Ann' },
    { id: 'left', name: 'Lea', deleted: true },
  ];
  const days = new Map([['2024-03-08', { user: { left: ['work'] } }]]);
  const namesFrom = (start: string) => peopleInRange(everybody, { start, end: '2024-03-31' }, days);
  expect([namesFrom('2024-03-08'), namesFrom('2024-03-09')]).toEqual([['ann', 'left'], ['ann']]);
});
