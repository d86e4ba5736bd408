import { useEffect, useImperativeHandle, useState } from 'react';
import { RNModal } from '@/components/dialogs/RNModal';
import { t } from '@/i18n';
import { CameraController } from './CameraController';
import type { CameraModalProps, CapturedImage } from './cameraTypes';

interface Request {
  resolve: (image?: CapturedImage) => void;
  reject: (error: unknown) => void;
}

/** The app's own camera, for phones whose camera app fails. Each opening serves one request. */
export function CameraModal({ ref }: CameraModalProps) {
  const [request, setRequest] = useState<Request>();
  // A request that ends unanswered, however it does, is cancelled.
  useEffect(() => () => request?.resolve(), [request]);
  useImperativeHandle(
    ref,
    () => ({ open: () => new Promise((resolve, reject) => setRequest({ resolve, reject })) }),
    [],
  );
  const close = () => setRequest(undefined);

  return (
    <RNModal visible={request !== undefined} label={t('common:camera')} swipeDirection={null} onRequestClose={close}>
      <CameraController
        onBack={close}
        onImageSelected={(image) => {
          request?.resolve(image);
          close();
        }}
        onError={(error) => {
          request?.reject(error);
          close();
        }}
      />
    </RNModal>
  );
}
