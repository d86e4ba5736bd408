import { useState } from 'react';

/** How often a dialog has opened: the key of content that must start anew, even when it opens while it still fades out. */
export function useOpenings(visible = false): number {
  const [seen, setSeen] = useState({ visible, count: Number(visible) });
  if (visible !== seen.visible) setSeen({ visible, count: seen.count + Number(visible) });
  return seen.count;
}
