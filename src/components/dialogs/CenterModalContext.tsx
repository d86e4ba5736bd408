import { createContext, type ReactNode, use, useEffect, useMemo, useState } from 'react';
import { generateUid } from '@/domain/utils/ids';
import { MAX_CENTER_MODAL_WIDTH } from '../theme';

interface CenterModalWidths {
  /** The widest that the centre modal with this content may be. */
  getWidth: (contentId: string) => number;
  /** The content is gone. */
  onUnmount: (contentId: string) => void;
}

/** How much narrower a modal over another is, so that the lower one's edge stays in sight. */
const STEP = 5;

export function createWidths(): CenterModalWidths {
  const open: string[] = [];
  return {
    getWidth: (contentId) => {
      if (!open.includes(contentId)) open.push(contentId);
      return MAX_CENTER_MODAL_WIDTH - STEP * open.indexOf(contentId);
    },
    onUnmount: (contentId) => {
      const index = open.indexOf(contentId);
      if (index >= 0) open.splice(index, 1);
    },
  };
}

export const CenterModalContext = createContext<CenterModalWidths>({
  getWidth: () => MAX_CENTER_MODAL_WIDTH,
  onUnmount: () => {},
});

/** Mounted once, around the whole app. */
export function CenterModalProvider({ children }: { children: ReactNode }) {
  const [widths] = useState(createWidths);
  return <CenterModalContext value={widths}>{children}</CenterModalContext>;
}

/** The width that a modal's content may take, for as long as that content is drawn. */
export function useContentWidth(disabled: boolean): number {
  const widths = use(CenterModalContext);
  const [contentId] = useState(() => generateUid());
  const width = useMemo(
    () => (disabled ? MAX_CENTER_MODAL_WIDTH : widths.getWidth(contentId)),
    [widths, contentId, disabled],
  );
  useEffect(() => (disabled ? undefined : () => widths.onUnmount(contentId)), [widths, contentId, disabled]);
  return width;
}
