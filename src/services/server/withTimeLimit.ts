export const TIME_LIMIT = 15_000;

/** Fails with "timeout" when there is no answer in time. Whatever comes later is dropped. */
export function withTimeLimit<Result>(promise: Promise<Result>, ms = TIME_LIMIT): Promise<Result> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error('timeout')), ms);
    promise.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}

export const isTimeout = (error: unknown): boolean => error instanceof Error && error.message === 'timeout';
