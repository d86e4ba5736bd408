import { BackgroundTaskResult, registerTaskAsync, unregisterTaskAsync } from 'expo-background-task';
import { defineTask, isTaskRegisteredAsync } from 'expo-task-manager';
import { notify } from '@/services/reporting/notify';

const NAME = 'clock-in-cache-fetch';
const MINUTES = 15;

let isNeeded = true;
let isRunning = false;

/** `run` resolves to whether everything is done. */
export function defineBackgroundTask(run: () => Promise<boolean>): void {
  defineTask(NAME, async () => {
    isRunning = true;
    try {
      return (await run()) ? BackgroundTaskResult.Success : BackgroundTaskResult.Failed;
    } finally {
      isRunning = false;
      // This asks the system something first, and so comes after the news that the task has ended.
      if (!isNeeded) void controlBackgroundTask(false).catch(notify);
    }
  });
}

/** The system runs the task from time to time while the app is closed. */
export async function controlBackgroundTask(needed: boolean): Promise<void> {
  isNeeded = needed;
  const isRegistered = await isTaskRegisteredAsync(NAME);
  if (isNeeded && !isRegistered) await registerTaskAsync(NAME, { minimumInterval: MINUTES });
  // An iPhone never learns that a task has ended that is gone by then, and would hold that against the app.
  if (!isNeeded && isRegistered && !isRunning) await unregisterTaskAsync(NAME);
}
