import { splitText } from './textParts';

test.each([
  ['See https://roof.test/a?b=1, then (www.tiles.test).', ['url https://roof.test/a?b=1', 'url www.tiles.test']],
  ['Https://roof.test/5550104477', ['url Https://roof.test/5550104477']],
  ['Call +47 915 55 010 or (555) 010-4477.', ['phone +47 915 55 010', 'phone (555) 010-4477']],
  ['javascript:alert(1) file:///etc/hosts', []],
  ['Due 2026-03-12 or 12.03.2026 14:30, from 07.30-15.30', []],
  ['1060 - 1100 mm, order A12345678', []],
])('the links of "%s"', (text, links) => {
  const parts = splitText(text);
  expect(parts.filter(({ type }) => type !== 'plain').map((part) => `${part.type} ${part.text}`)).toEqual(links);
  expect(parts.map((part) => part.text).join('')).toBe(text);
});
