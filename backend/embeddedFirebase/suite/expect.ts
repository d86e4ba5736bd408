/** Checks that run in Node and in a page alike. */
export function equal(actual: unknown, expected: unknown, what = 'value'): void {
  const [got, wanted] = [text(actual), text(expected)];
  if (got !== wanted) throw new Error(`${what}: got ${got}, expected ${wanted}`);
}

/** `code` is the end of the SDK's error code, as "permission-denied". */
export async function fails(action: PromiseLike<unknown>, code: string): Promise<void> {
  const outcome = await action.then(
    () => 'no error',
    (error: { code?: string; message?: string }) => `${error.code ?? ''} ${error.message ?? ''}`,
  );
  if (!outcome.toLowerCase().replaceAll('_', '-').includes(code)) throw new Error(`expected ${code}, got ${outcome}`);
}

export async function until(condition: () => boolean, what: string, milliseconds = 10_000): Promise<void> {
  const end = Date.now() + milliseconds;
  while (!condition()) {
    if (Date.now() > end) throw new Error(`waited in vain: ${what}`);
    await pause(5);
  }
}

export const pause = (milliseconds: number) => new Promise<void>((resolve) => setTimeout(resolve, milliseconds));

/** JSON with sorted keys, so that only the values count. */
function text(value: unknown): string | undefined {
  return JSON.stringify(value, (_key, part: unknown) =>
    typeof part === 'object' && part !== null && !Array.isArray(part)
      ? Object.fromEntries(Object.entries(part).sort(([a], [b]) => (a < b ? -1 : 1)))
      : part,
  );
}
