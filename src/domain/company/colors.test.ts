import { getUserColor, hexColorFromName, hexToRgb, rgbaColorFromEmployee, shadeColor } from './colors';

const avatarColors = ['#000000', '#111111', '#222222', '#333333', '#444444', '#555555', '#666666', '#777777'];
const theme = { avatarColors, highlight: '#ff8800' };
const company = { pin: 'boss', owner: 'boss', name: 'Roofs', displayName: 'AB' };

test('people keep their colour, or get the one of their name', () => {
  expect(hexColorFromName('AB', avatarColors)).toBe('#333333');
  expect(hexColorFromName(undefined, avatarColors)).toBe('#000000');
  expect(getUserColor(company, undefined, theme)).toBe('#333333');
  expect(getUserColor({ ...company, color: '#abc' }, { id: 'boss', name: 'Bo' }, theme)).toBe('#abc');
  expect(getUserColor(company, { id: 'ann', name: 'A', color: '#123456' }, theme)).toBe('#123456');
  expect(getUserColor(undefined, { id: 'ann', name: '' }, theme)).toBe('#ff8800');
  expect(rgbaColorFromEmployee({ name: 'AB' }, avatarColors)).toBe('rgba(51,51,51,0.1)');
});

test('colour texts are read in both lengths', () => {
  expect(['fff', '#0a0B0c', '12345'].map(hexToRgb)).toEqual([
    { r: 255, g: 255, b: 255 },
    { r: 10, g: 11, b: 12 },
    { r: 0, g: 0, b: 0 },
  ]);
  expect(shadeColor('#ABC', 0.5)).toBe('rgba(170,187,204,0.5)');
  expect(shadeColor('red', 0.5)).toBe('red');
  expect(shadeColor(undefined, 0.5)).toBeUndefined();
});
