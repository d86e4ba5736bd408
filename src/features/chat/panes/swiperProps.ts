import type { ComponentType, Ref } from 'react';
import type { DerivedValue } from 'react-native-reanimated';

export interface MessagingSwiperHandle {
  openDrawer: () => void;
  closeDrawer: () => void;
}

export interface RightPaneProps {
  height: DerivedValue<number>;
  /** How far the pane covers the screen, from 0 to 1. Absent in the wide layout. */
  transition?: DerivedValue<number>;
  isOpen: boolean;
  close: () => void;
}

export interface MessagingSwiperProps<Data> {
  /** Both panes must keep their identity. What they need of their host comes as `data`: a portal cuts off its contexts. */
  LeftComp: ComponentType<{ data: Data }>;
  RightComp: ComponentType<RightPaneProps & { data: Data }>;
  data: Data;
  /** The host screen is focused. */
  isActive: boolean;
  /** Outside the wide layout, the right pane lies over the tab bar. */
  withPortal?: boolean;
  topOffset?: number;
  bottomOffset?: number;
  ref?: Ref<MessagingSwiperHandle>;
}
