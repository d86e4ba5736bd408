import { applyLayoutDirection } from '@/services/device/layoutDirection.web';

// A build loads this before any line of the start runs. The gallery sets a direction of its own.
if (!document.documentElement.dir) applyLayoutDirection();

/** The interface runs right to left. Read once: a change of direction shows after a restart. */
export const isRTL = document.documentElement.dir === 'rtl';
