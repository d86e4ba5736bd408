import { followScroll, optionPlace, type ScrollTurn, showsButtons } from './floatingButtons';

/** What a list's offsets, one after the other, leave of the buttons. */
function scroll(...offsets: number[]) {
  let turn: ScrollTurn = { anchor: 0 };
  let previous: number | null = null;
  return offsets.map((offset) => {
    turn = followScroll(turn, offset, previous);
    previous = offset;
    return showsButtons({ offset, anchor: turn.anchor, calendarMinHeight: 71 });
  });
}

test.each([
  ['a jump hides them, the way back shows them', [0, 100, 99], [true, false, true]],
  ['they stay for 30 and go after', [10, 20, 50, 51], [true, true, true, false]],
  ['a list pulled beyond its top shows them', [10, 20, 90, -5], [true, true, false, true]],
  ['a jump to the top forgets no turn', [10, 300, 0, 310, 331], [true, true, true, true, false]],
])('%s', (_name, offsets, expected) => expect(scroll(...offsets)).toEqual(expected));

test('they make room for a calendar that is opened wide, also at the top', () => {
  const show = (calendarPosition?: number) => showsButtons({ anchor: 0, calendarPosition, calendarMinHeight: 71 });
  expect([undefined, 0, 71, 71.5].map(show)).toEqual([true, true, true, false]);
});

test('options come out one step after the other and fade in late', () => {
  expect([0, 0.2, 0.6, 1].map((at) => optionPlace(at, 1, 71).opacity)).toEqual([0, 0, expect.closeTo(0.5), 1]);
  expect([0, 1, 2].map((index) => optionPlace(1, index, 71).translateY)).toEqual([-71, -142, -213]);
});
