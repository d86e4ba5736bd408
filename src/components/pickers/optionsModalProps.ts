import type { ReactNode } from 'react';
import type { OptionsListProps } from './OptionsList';

export interface OptionsModalProps extends OptionsListProps {
  visible: boolean;
  /** Drawn above the rows. */
  headerComponent?: () => ReactNode;
}
