import { BackgroundTaskResult, registerTaskAsync, unregisterTaskAsync } from 'expo-background-task';
import { defineTask, isTaskRegisteredAsync } from 'expo-task-manager';

const NAME = 'clock-in-cache-fetch';
const MINUTES = 15;

/** `run` resolves to whether everything is done. */
export function defineBackgroundTask(run: () => Promise<boolean>): void {
  defineTask(NAME, async () => ((await run()) ? BackgroundTaskResult.Success : BackgroundTaskResult.Failed));
}

/** The system runs the task from time to time while the app is closed. */
export async function controlBackgroundTask(isNeeded: boolean): Promise<void> {
  if ((await isTaskRegisteredAsync(NAME)) === isNeeded) return;
  if (isNeeded) await registerTaskAsync(NAME, { minimumInterval: MINUTES });
  else await unregisterTaskAsync(NAME);
}
