import { createContext } from 'react';

export interface ActionButtonUnderlay {
  showUnderlay: () => void;
  hideUnderlay: () => void;
  /** Calls back on every press on the underlay; returns what ends that. */
  listenToUnderlayPress: (listener: () => void) => () => void;
}

/** How floating buttons reach the underlay of their container. Without a container there is none. */
export const ActionButtonContainerContext = createContext<ActionButtonUnderlay>({
  showUnderlay: () => {},
  hideUnderlay: () => {},
  listenToUnderlayPress: () => () => {},
});
