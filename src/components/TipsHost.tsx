import { type ComponentType, createContext, Fragment, type ReactNode, use } from 'react';

interface WithChildren {
  children: ReactNode;
}

/** What draws tips over its children. The tips feature gives it for the whole app; until then there are none. */
export const TipsHostContext = createContext<ComponentType<WithChildren>>(Fragment);

/** Lets tips that point at something inside show here, in this window or sheet. */
export function TipsHost({ children }: WithChildren) {
  const Provider = use(TipsHostContext);
  return <Provider>{children}</Provider>;
}
