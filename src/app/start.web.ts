import { applyLayoutDirection } from '@/services/layoutDirection.web';

// The components read the direction once, when they load.
applyLayoutDirection();
