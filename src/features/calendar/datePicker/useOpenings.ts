import { useState } from 'react';

/** A modal that opens again while it still fades out has kept its content, which must start anew all the same. */
export function useOpenings(visible = false): number {
  const [seen, setSeen] = useState({ visible, count: 0 });
  if (visible !== seen.visible) setSeen({ visible, count: seen.count + Number(visible) });
  return seen.count;
}
