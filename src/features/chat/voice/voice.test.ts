import { type HoldEffect, type HoldEvent, holdToRecord, IDLE } from './holdToRecord';
import { readLevels, resampleAudioFrequencies, shortenSignature } from './metering';
import { followDrag, NO_DRAG } from './recordingDrag';

test.each<[string, HoldEvent[], HoldEffect[]]>([
  ['sends once', ['hold', 'panelShown', 'release', 'release', 'discard', 'sent'], ['open', 'record', 'send', 'close']],
  ['records nothing after an early release', ['hold', 'release', 'panelShown'], ['open', 'close']],
  ['starts hands-free when locked early', ['hold', 'lock', 'release', 'panelShown'], ['open', 'record']],
  ['sends nothing after a discard', ['hold', 'panelShown', 'discard', 'release'], ['open', 'record', 'close']],
  ['only asks without the permission', ['holdWithoutPermission', 'answered', 'lock', 'release'], ['ask']],
  [
    'does not resume a finished file',
    ['hold', 'panelShown', 'lock', 'toggle', 'finished', 'toggle', 'send'],
    ['open', 'record', 'pause', 'send'],
  ],
])('the voice button %s', (_name, events, expected) => {
  let state = IDLE;
  const effects = events.flatMap((event) => {
    const [next, effect] = holdToRecord(state, event);
    state = next;
    return effect ?? [];
  });
  expect(effects).toEqual(expected);
});

test.each([
  ['as far left as up takes no direction', '-120,-120', null, null],
  ['to the left discards', '-5,0 -100,-10', 'x', 'discard'],
  ['that began to the left cannot lock', '-5,0 -6,-200', 'x', null],
  ['back to its start may take the other direction', '-50,0 1,0 0,-66', 'y', 'lock'],
  ['that has locked no longer discards', '0,-66 -200,5', 'y', 'lock'],
])('a drag %s', (_name, path, directionLock, outcome) => {
  const points = path.split(' ').map((point) => point.split(',').map(Number));
  expect(points.reduce((drag, [dx = 0, dy = 0]) => followDrag(drag, dx, dy), NO_DRAG)).toEqual({
    directionLock,
    outcome,
  });
});

test.each([
  ['0.-10', 3, [0, -5, -10]],
  ['-10.-20.-60', 1, [-30]],
  ['-10.-20.-60', 2, [-10, -60]],
  ['-7', 3, [-7, -7, -7]],
  ['', 3, []],
  ['-7.loud', 1, [-7]],
])('the levels "%s" as %i bars', (signature, count, bars) => {
  expect(resampleAudioFrequencies(readLevels(signature), count)).toEqual(bars);
});

test('the levels of an hour fit into a message', () => {
  const signature = shortenSignature(Array(36_000).fill(-40).join('.'));
  expect(signature.length).toBeLessThan(50_000);
  expect(new Set(readLevels(signature))).toEqual(new Set([-40]));
});
