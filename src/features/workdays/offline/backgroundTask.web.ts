// A closed page does nothing.

export function defineBackgroundTask(_run: () => Promise<boolean>): void {}

export async function controlBackgroundTask(_isNeeded: boolean): Promise<void> {}
