import { BackgroundTaskResult } from 'expo-background-task';
import { defineTask } from 'expo-task-manager';
import { controlBackgroundTask, defineBackgroundTask } from './backgroundTask';

/** What the system hears, in this order. */
const mockHeard: unknown[] = [];
jest.mock('expo-task-manager', () => ({
  defineTask: jest.fn(),
  isTaskRegisteredAsync: () => new Promise((resolve) => setImmediate(resolve, true)),
}));
jest.mock('expo-background-task', () => ({
  ...jest.requireActual('expo-background-task'),
  unregisterTaskAsync: async () => void mockHeard.push('unregistered'),
}));

test('the system hears of the end of the task when its work is done, and only then that it is needed no more', async () => {
  let finish = (_isDone: boolean) => {};
  defineBackgroundTask(() => new Promise((resolve) => (finish = resolve)));
  const [, task] = jest.mocked(defineTask).mock.calls[0] ?? [];
  const run = () => {
    const result = task?.({ data: {}, error: null, executionInfo: { eventId: '', taskName: '' } });
    return result?.then((outcome) => mockHeard.push(outcome));
  };
  const failed = run();
  await controlBackgroundTask(true);
  expect(mockHeard).toEqual([]);
  finish(false);
  await failed;

  const done = run();
  await controlBackgroundTask(false);
  finish(true);
  await done;
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(mockHeard).toEqual([BackgroundTaskResult.Failed, BackgroundTaskResult.Success, 'unregistered']);
});
