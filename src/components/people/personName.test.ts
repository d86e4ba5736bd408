import { NO_COMPANY } from '@/domain/records/company';
import { avatarName, initialsOf, shownAvatars } from './personName';

test.each([
  ['Amara Okafor', 'Am'],
  ['Q', 'Q'],
  ['E\u0301milie', 'Ém'],
  ['😀 Ben', '😀'],
  ['B😀n', 'B'],
  ['أمل', 'أم'],
])('%s goes by %s', (name, expected) => expect(initialsOf(name)).toBe(expected));

test('an avatar goes by the name it is told, by its user or by the company', () => {
  const company = { ...NO_COMPANY, displayName: 'Nora' };
  const user = { name: 'Ben' };
  expect(avatarName({ explicitName: 'Alder Pharmacy', user }, company)).toBe('Alder Pharmacy');
  expect(avatarName({ explicitName: '', user }, company)).toBe('');
  expect(avatarName({ user }, company)).toBe('Ben');
  expect(avatarName({ user: { name: '' } }, company)).toBe('Nora');
  expect(avatarName({}, company)).toBe('');
});

test.each([
  [{ size: 35 }, 5],
  [{ size: 35, maxEmployees: 3 }, 3],
  [{ size: 35, width: 100 }, 1],
  [{ size: 35, width: 60 }, 0],
  [{ size: 35, width: 20 }, 0],
  [{ size: 35, width: 400, maxEmployees: 4 }, 4],
])('%o gives room to %i avatars', (room, expected) => expect(shownAvatars(room)).toBe(expected));
