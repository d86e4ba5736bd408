import { type CSSProperties, type ReactNode, useCallback, useState } from 'react';
import type { WhenNearProps } from './WhenNear';

export function WhenNear({ height, children }: WhenNearProps): ReactNode {
  const [isNear, setNear] = useState(false);
  const watch = useCallback((feeler: HTMLDivElement) => {
    const observer = new IntersectionObserver((entries) => setNear(entries.some((entry) => entry.isIntersecting)));
    observer.observe(feeler);
    return () => observer.disconnect();
  }, []);
  if (isNear) return children;
  return (
    <div style={{ position: 'relative', height }}>
      <div ref={watch} style={feelerStyle} />
    </div>
  );
}

/** Reaches upwards, since an observer's own margin does not hold inside a scroll view. */
const feelerStyle: CSSProperties = { position: 'absolute', top: -600, bottom: 0, width: 1, pointerEvents: 'none' };
