import type { ReactNode } from 'react';

export interface ClearableProps {
  onClear: () => void;
  children: ReactNode;
}
