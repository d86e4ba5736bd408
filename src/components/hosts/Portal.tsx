import { createContext, Fragment, type ReactNode, use, useCallback, useId, useLayoutEffect, useState } from 'react';

type Draw = (id: string, content: ReactNode) => void;
const HostContext = createContext<Draw>(() => {});

/** Draws what the portals below it hold over everything else that is in it. */
export function PortalHost({ children }: { children: ReactNode }) {
  const [layers, setLayers] = useState<ReadonlyMap<string, ReactNode>>(new Map());
  const draw = useCallback<Draw>((id, content) => {
    setLayers((current) => {
      const next = new Map(current);
      if (content === undefined) next.delete(id);
      else next.set(id, content);
      return next;
    });
  }, []);
  return (
    <HostContext value={draw}>
      {children}
      {Array.from(layers, ([id, content]) => (
        <Fragment key={id}>{content}</Fragment>
      ))}
    </HostContext>
  );
}

/** Its content appears at the nearest host above, and sees that host's contexts. */
export function Portal({ children }: { children: ReactNode }) {
  const draw = use(HostContext);
  const id = useId();
  useLayoutEffect(() => draw(id, children), [draw, id, children]);
  useLayoutEffect(() => () => draw(id, undefined), [draw, id]);
  return null;
}
