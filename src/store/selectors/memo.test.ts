import { createStore } from '../createStore';
import { createKeyedSelector } from './memo';
import { getDate, getJobId } from './props';

test('each key keeps its own result, up to a limit', () => {
  const state = createStore().getState();
  const select = createKeyedSelector(
    (_, { currentDate = '' }) => currentDate,
    [getDate, getJobId],
    (day, job) => ({ day, job }),
  );
  const first = select(state, { currentDate: '1' });
  const second = select(state, { currentDate: '2' });
  expect(select(state, { currentDate: '1' })).toBe(first);
  for (let day = 3; day <= 501; day++) select(state, { currentDate: String(day) });
  // The second was used longer ago.
  expect(select(state, { currentDate: '1' })).toBe(first);
  expect(select(state, { currentDate: '2' })).not.toBe(second);
  expect(select(state, { currentDate: '1', jobId: 'roof' })).toEqual({ day: '1', job: 'roof' });
});
