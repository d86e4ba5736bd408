import { useCallback, useState } from 'react';
import { useUpdatedRef } from './hooks';

interface RequestResult {
  error?: unknown;
}

/** Runs an asynchronous action and tells of its course. A failure reaches `onError` only. */
export function useThunkRequest<Arguments extends unknown[], Action>(
  dispatch: (action: Action) => RequestResult | Promise<RequestResult>,
  makeAction: (...args: Arguments) => Action,
  onSuccess?: () => void,
  onError?: (error: unknown) => void,
) {
  const [loading, setLoading] = useState(false);
  const latest = useUpdatedRef({ dispatch, makeAction, onSuccess, onError });

  const request = useCallback(
    async (...args: Arguments): Promise<void> => {
      setLoading(true);
      const { error } = await run(() => latest.current.dispatch(latest.current.makeAction(...args)));
      setLoading(false);
      if (error) latest.current.onError?.(error);
      else latest.current.onSuccess?.();
    },
    [latest],
  );
  return { request, loading };
}

async function run(operation: () => RequestResult | Promise<RequestResult>): Promise<RequestResult> {
  try {
    return await operation();
  } catch (error) {
    return { error: error ?? new Error('The request failed') };
  }
}
