import { createContext, type ReactNode, type RefObject, use } from 'react';
import type { View } from 'react-native';

/** Draws tips over what it is given. The tips feature offers it to the whole app. */
export const TipsHostContext = createContext<(content: ReactNode) => ReactNode>((content) => content);

/** The box of a dialog: what explains its controls stays inside. */
export const TipFrameContext = createContext<RefObject<View | null> | undefined>(undefined);

/** Lets tips that point at something inside show here, in this window or sheet. */
export const TipsHost = ({ children }: { children: ReactNode }) => use(TipsHostContext)(children);
