import type { TimeOffRequest } from '@/domain/records/timeOff';
import { generateDefaultTimeOffRequestState } from '@/domain/timeOff/requests';
import { buildTimeline, getScrollTarget } from './rows';

const range = { start: '2024-05-01', end: '2024-05-15' };

const leave = (userId: string, days: string[], fields?: Partial<TimeOffRequest>): TimeOffRequest => ({
  ...generateDefaultTimeOffRequestState(userId),
  approvalStatus: 'approved',
  days: days.map((day) => `2024-${day}`),
  ...fields,
});

function layOut(...requests: TimeOffRequest[]) {
  const byDay: Record<string, TimeOffRequest[]> = {};
  for (const request of requests) for (const day of request.days) (byDay[day] ??= []).push(request);
  return buildTimeline(byDay, range);
}

test('approved leave gets one bar, cut at the range, in rows ordered by their first leave', () => {
  const { rows } = layOut(
    leave('ann', ['05-14', '05-15', '05-16']),
    leave('bob', ['04-29', '04-30', '05-01']),
    leave('bob', ['05-03']),
    leave('cy', ['05-02'], { approvalStatus: 'pending' }),
    leave('cy', ['05-04'], { approvalStatus: 'denied' }),
  );
  expect(rows).toMatchObject([
    { userId: 'bob', requests: [{ offset: 0, width: 70, isStart: false, isEnd: true }, { offset: 2 }] },
    { userId: 'ann', requests: [{ offset: 13, width: 140, isStart: true, isEnd: false }] },
  ]);
});

test('leave in hours gets a bar on each day, at the hour that its member picked', () => {
  const times = { startTime: 'Wed May 01 2024 13:30:00 GMT+0900', endTime: 'Wed May 01 2024 17:30:00 GMT+0900' };
  const { rows, firstOffset } = layOut(leave('ann', ['05-03', '05-04'], times));
  const width = expect.closeTo(11.67);
  expect(rows[0]?.requests).toMatchObject([
    { offset: 2 + 13 / 24, width },
    { offset: 3 + 13 / 24, width },
  ]);
  expect(firstOffset).toBe(2);
});

test.each([
  [3, '2024-05-09', 559],
  [3, '2024-05-01', 209],
  [3, '2024-05-15', 209],
  [0, undefined, 0],
])('with the first bar on day %i, asked for %s, the grid scrolls to %i', (firstOffset, date, x) => {
  expect(getScrollTarget(range, firstOffset, date)).toBe(x);
});
