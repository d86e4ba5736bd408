import type { Ref } from 'react';

export interface CapturedImage {
  uri: string;
  width?: number;
  height?: number;
}

export interface CameraHandle {
  /** Resolves to nothing when the camera was closed without accepting a picture. */
  open: () => Promise<CapturedImage | undefined>;
}

export interface CameraModalProps {
  ref: Ref<CameraHandle>;
}
