import { type PropsWithChildren, useEffect, useState } from 'react';
import { persistor } from './store';

/** Shows nothing until the stored state is back. */
export function PersistenceGate({ children }: PropsWithChildren) {
  const [isRestored, setRestored] = useState(false);
  useEffect(() => {
    persistor.restored.then(() => setRestored(true));
  }, []);
  return isRestored ? children : null;
}
