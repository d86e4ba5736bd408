/** A second tap that lands just after the first has ended is no new wish. */
const AFTERMATH = 500;

let holder: object | undefined;

/** Runs one save at a time, across all editors. Those that fail have told why. */
export async function executeOnce(operation: () => Promise<void> | void): Promise<void> {
  if (holder) return;
  const own = {};
  holder = own;
  try {
    await operation();
  } catch {
    // A refused photo stops its clock event.
  }
  setTimeout(() => holder === own && releaseGuard(), AFTERMATH);
}

export function releaseGuard(): void {
  holder = undefined;
}
