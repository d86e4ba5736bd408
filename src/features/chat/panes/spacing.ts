import { DEVICE_WIDTH } from '@/components/theme';
import { spacingFor } from './paneMotion';

export const SPACING = spacingFor(DEVICE_WIDTH);
