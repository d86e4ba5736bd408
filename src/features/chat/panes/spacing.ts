import { DEVICE_WIDTH, spacing } from '@/components/theme';
import { spacingFor } from './paneMotion';

export const SPACING = spacingFor(DEVICE_WIDTH);

/** Around the cards that stand side by side, as on every wide page. */
export const PAGE_MARGIN = spacing('xl');
