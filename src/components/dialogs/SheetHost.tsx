import { BottomSheetModalProvider } from '@gorhom/bottom-sheet';
import type { ReactNode } from 'react';
import { PortalHost } from '../hosts/Portal';

/** Where sheets opened from its children show, and over them whatever is opened through a portal. */
export const SheetHost = ({ children }: { children: ReactNode }) => (
  <PortalHost>
    <BottomSheetModalProvider>{children}</BottomSheetModalProvider>
  </PortalHost>
);
