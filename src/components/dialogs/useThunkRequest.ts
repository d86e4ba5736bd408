import { useWrite } from './useWrite';

/** `useWrite` for the same action every time, with a handler for each outcome. A failure reaches `onError` only. */
export function useThunkRequest<Arguments extends unknown[], Action>(
  dispatch: (action: Action) => Promise<unknown>,
  makeAction: (...args: Arguments) => Action,
  onSuccess?: () => void,
  onError?: (error: unknown) => void,
) {
  const { busy: loading, write } = useWrite();
  const request = async (...args: Arguments): Promise<void> => {
    let failure: { error: unknown } | undefined;
    const outcome = await write(() => dispatch(makeAction(...args)), {
      failure: (error) => void (failure = { error }),
    });
    if (outcome) onSuccess?.();
    else if (failure) onError?.(failure.error);
  };
  return { request, loading };
}
