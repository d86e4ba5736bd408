import { BackgroundTaskResult } from 'expo-background-task';
import { defineTask } from 'expo-task-manager';
import { defineBackgroundTask } from './backgroundTask';

jest.mock('expo-task-manager', () => ({ defineTask: jest.fn() }));

test('the system hears of the task when its work is done', async () => {
  let finish = (_isDone: boolean) => {};
  defineBackgroundTask(() => new Promise((resolve) => (finish = resolve)));
  const [, task] = jest.mocked(defineTask).mock.calls[0] ?? [];
  const reported = jest.fn();
  const result = task?.({ data: {}, error: null, executionInfo: { eventId: '', taskName: '' } }).then(reported);
  await Promise.resolve();
  expect(reported).not.toHaveBeenCalled();
  finish(false);
  await result;
  expect(reported).toHaveBeenCalledWith(BackgroundTaskResult.Failed);
});
