import { pause } from './pause';

const RETRY_DELAY = 2000;

/** Runs a request until it succeeds, at most `attempts` times; only the last failure is seen. */
export async function retryRequest<T>(request: () => Promise<T>, attempts: number): Promise<T> {
  try {
    return await request();
  } catch (error) {
    if (attempts <= 1) throw error;
  }
  await pause(RETRY_DELAY);
  return retryRequest(request, attempts - 1);
}
