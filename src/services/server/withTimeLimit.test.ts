import { withTimeLimit } from './withTimeLimit';

test('an answer in time counts, a late failure disturbs nobody', async () => {
  expect(await withTimeLimit(Promise.resolve('saved'))).toBe('saved');
  await expect(withTimeLimit(Promise.reject(new Error('refused')))).rejects.toThrow('refused');
  const late = new Promise((_, reject) => setTimeout(reject, 20, new Error('late')));
  await expect(withTimeLimit(late, 5)).rejects.toThrow(/^timeout$/);
  // An unhandled rejection would fail the run.
  await new Promise((resolve) => setTimeout(resolve, 30));
});
