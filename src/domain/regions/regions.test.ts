import { getCallingCode, getCurrencyCode, getFlag, getRegionData, getSelectedLocaleIndex } from './regions';

test('every country has its codes, a calling code and a currency', async () => {
  const regions = getRegionData();
  expect(regions).toHaveLength(193);
  expect(regions.at(0)?.name).toBe('Afghanistan');
  expect(regions.at(-1)?.name).toBe('Zimbabwe');
  expect(regions[getSelectedLocaleIndex(regions, 'US')]).toEqual({
    id: 840,
    name: 'United States of America',
    alpha2: 'us',
    alpha3: 'usa',
  });
  const dollars = [];
  for (const { alpha2 } of regions) {
    expect(getCallingCode(alpha2)).toMatch(/^\+\d+$/);
    if ((await getCurrencyCode(alpha2)) === 'USD') dollars.push(alpha2);
  }
  expect(dollars).toEqual(['ec', 'sv', 'mh', 'fm', 'pw', 'tl', 'us']);
});

test('codes are read in either case and cut to two letters', async () => {
  const flags = { us: 'US', nl: 'NL', au: 'AU' };
  expect(['NL', 'nld', 'aut', 'xx', undefined].map((code) => getFlag(flags, code))).toEqual([
    'NL',
    'NL',
    'AU',
    'US',
    'US',
  ]);
  expect(['US', 'va', 'zz'].map(getCallingCode)).toEqual(['+1', '+3906698', undefined]);
  expect(await Promise.all(['de', 'JPN', undefined, '', 'zz'].map(getCurrencyCode))).toEqual([
    'EUR',
    'JPY',
    'USD',
    'USD',
    'USD',
  ]);
  expect(getSelectedLocaleIndex(getRegionData().slice(0, 9), 'us')).toBe(-1);
});
