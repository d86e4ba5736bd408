import type { ReactNode } from 'react';
import { createPortal } from 'react-dom';

export const TopLayer = ({ children }: { children: ReactNode }) => createPortal(children, document.body);
