import { type Ref, useEffect, useRef } from 'react';

/** One holder for a view that its own component and others must reach. */
export function useCombinedRefs<Value>(...refs: (Ref<Value> | undefined)[]) {
  const holder = useRef<Value>(null);
  useEffect(() => {
    for (const ref of refs) handOver(ref, holder.current);
  });
  return holder;
}

function handOver<Value>(ref: Ref<Value> | undefined, value: Value | null): void {
  if (typeof ref === 'function') ref(value);
  else if (ref) ref.current = value;
}
