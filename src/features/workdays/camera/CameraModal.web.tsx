import type { CameraModalProps } from './cameraTypes';

/** The browser brings its own camera. */
export const CameraModal = (_props: CameraModalProps) => null;
