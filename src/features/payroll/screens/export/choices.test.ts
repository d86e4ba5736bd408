import { idsToRequest } from './choices';

test.each([
  ['everybody, in any order', ['c', 'b', 'a', 'owner'], false],
  ['nobody', [], false],
  ['all but one', ['owner', 'a', 'b'], true],
  ['as many as there are, one of them laid off', ['owner', 'a', 'b', 'laid-off'], true],
])('a report of %s names its people: %j, %s', (_, chosen, isNamed) => {
  expect(idsToRequest(chosen, ['owner', 'a', 'b', 'c'])).toEqual(isNamed ? chosen : undefined);
});
