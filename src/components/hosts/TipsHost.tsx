import { createContext, type ReactNode, use } from 'react';

/** Draws tips over what it is given. The tips feature offers it to the whole app. */
export const TipsHostContext = createContext<(content: ReactNode) => ReactNode>((content) => content);

/** Lets tips that point at something inside show here, in this window or sheet. */
export const TipsHost = ({ children }: { children: ReactNode }) => use(TipsHostContext)(children);
