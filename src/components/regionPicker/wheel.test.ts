import {
  currentRegion,
  holdWheel,
  ITEM_HEIGHT,
  openWheel,
  restWheel,
  searchWheel,
  sendWheel,
  stepWheel,
} from './wheel';

/** A list that obeys at once: what somebody sees under the band is the row at its offset. */
function createPicker(region: string) {
  let wheel = openWheel(region);
  let offset = 0;
  const follow = (next: typeof wheel) => {
    // Without a target the list stays where it is, as after a search that finds nothing.
    if (next.target) offset = next.target.index * ITEM_HEIGHT;
    wheel = next;
  };
  follow(wheel);
  const indexOf = (code: string) => wheel.regions.findIndex(({ alpha2 }) => alpha2 === code);
  return {
    type: (search: string) => follow(searchWheel(wheel, offset, search)),
    press: (code: string) => follow(sendWheel(wheel, offset, indexOf(code))),
    step: (rows: number) => follow(stepWheel(wheel, offset, rows)),
    turnTo: (code: string) => {
      // Holding comes first, since a target left in place would outweigh the new offset. The 30
      // extra points are less than half a row: for row 1, 114 / 84 is about 1.36 and rounds to 1.
      wheel = holdWheel(wheel);
      // Not quite on the row.
      offset = indexOf(code) * ITEM_HEIGHT + 30;
    },
    rest: () => follow(restWheel(wheel, offset)),
    // Reads the offset alone and ignores the target, so it can disagree with done() when a rule
    // forgets to send the wheel.
    band: () => wheel.regions[Math.round(offset / ITEM_HEIGHT)]?.alpha2,
    done: () => currentRegion(wheel, offset)?.alpha2,
    regions: () => wheel.regions.length,
  };
}
type Picker = ReturnType<typeof createPicker>;

// Each row gives the name, the opening region, the moves and the expected code. In the case of
// "xyz" and then an empty search, no row is left to read, so the region comes from the chosen one
// that the first search kept. Steps stop at either end: five rows up from near the top give row 0,
// not a negative index.
test.each<[string, string, (picker: Picker) => void, string | undefined]>([
  ['the region it opens with', 'US', () => {}, 'us'],
  ['the United States for an unknown region', 'HK', () => {}, 'us'],
  ['the only match', 'US', ({ type }) => type('ger'), 'de'],
  ['a later match that was turned to', 'US', ({ type, turnTo, rest }) => (type('uni'), turnTo('gb'), rest()), 'gb'],
  ['nothing without a match', 'US', ({ type }) => type('xyz'), undefined],
  ['the region from before a search without a match', 'US', ({ type }) => (type('xyz'), type('')), 'us'],
  ['the region under the band when the search is emptied', 'US', ({ type }) => (type('ger'), type('')), 'de'],
  ['the row in the band while the wheel still turns', 'US', ({ turnTo }) => turnTo('fr'), 'fr'],
  [
    'a row pressed once more after the wheel was turned away from it',
    'US',
    ({ press, turnTo, rest }) => (press('uy'), turnTo('uz'), rest(), press('uy')),
    'uy',
  ],
  [
    'the first match after the wheel was turned away from the last first match',
    'US',
    ({ type, turnTo }) => (type('u'), turnTo('uy'), type('un')),
    'ae',
  ],
  ['the last row when keys go past it', 'VN', ({ step }) => (step(5), step(5)), 'zw'],
  ['the first row when keys go past it', 'AL', ({ step }) => step(-5), 'af'],
])('"Done" takes %s', (_name, region, use, expected) => {
  const picker = createPicker(region);
  use(picker);
  expect(picker.done()).toBe(expected);
  expect(picker.band()).toBe(expected);
});

test('a wheel on its way to a row already has that row', () => {
  // Resting clears the target of the opening, so that the offset counts at first.
  const opened = restWheel(openWheel('US'), 184 * ITEM_HEIGHT);
  const offset = opened.regions.findIndex(({ alpha2 }) => alpha2 === 'us') * ITEM_HEIGHT;
  const sent = sendWheel(opened, offset, 0);
  // The offset still points at the United States; the target, row 0, wins.
  expect(currentRegion(sent, offset)?.alpha2).toBe('af');
  // The very same object must come back, so that React sees no new state and the scroll is not
  // started again.
  expect(sendWheel(sent, offset, 0)).toBe(sent);
});
