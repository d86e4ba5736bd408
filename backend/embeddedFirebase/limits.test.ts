import { createLimit } from './limits';

test('a limit ends with its window, and when the clock that was a day ahead is set right', () => {
  let minute = 0;
  const limit = createLimit(1, 15, () => minute * 60_000);
  const useAt = (time: number) => {
    minute = time;
    return limit.use('ann');
  };
  expect([0, 14, 15, 1440, 20, 21].map(useAt)).toEqual([true, false, true, true, true, false]);
});
