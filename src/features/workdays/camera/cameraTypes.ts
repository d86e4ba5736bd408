import type { Ref } from 'react';

export interface CapturedImage {
  uri: string;
  width?: number;
  height?: number;
}

export interface CameraResult {
  assets: CapturedImage[];
  /** The camera was closed without accepting a picture. */
  didCancel?: boolean;
}

export interface CameraHandle {
  open: () => Promise<CameraResult>;
  close: () => void;
}

export interface CameraModalProps {
  initialCameraType?: 'front' | 'back';
  ref?: Ref<CameraHandle>;
}
