import { getExperimentProperties } from './startExperiments';

test('experiments of this platform are told by their names', () => {
  const values = { web_test_new_start: 'b', web_testplain: 'a', web_test_off: '', ios_test_new_start: 'a', other: 'x' };
  expect(getExperimentProperties(values, 'web')).toEqual({ experiment_new_start: 'b', experiment_plain: 'a' });
});
