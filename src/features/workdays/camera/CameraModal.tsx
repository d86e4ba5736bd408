import { useCallback, useEffect, useImperativeHandle, useState } from 'react';
import { RNModal } from '@/components/dialogs/RNModal';
import { t } from '@/i18n';
import { CameraController } from './CameraController';
import type { CameraModalProps, CameraResult } from './cameraTypes';

interface Request {
  resolve: (result: CameraResult) => void;
  reject: (error: unknown) => void;
}

/** The app's own camera, for phones whose camera app fails. Each opening serves one request. */
export function CameraModal({ ref, initialCameraType }: CameraModalProps) {
  const [request, setRequest] = useState<Request>();
  const close = useCallback(() => setRequest(undefined), []);
  // A request that ends unanswered, however it does, is cancelled.
  useEffect(() => () => request?.resolve({ assets: [], didCancel: true }), [request]);
  useImperativeHandle(
    ref,
    () => ({ open: () => new Promise((resolve, reject) => setRequest({ resolve, reject })), close }),
    [close],
  );

  return (
    <RNModal visible={request !== undefined} label={t('common:camera')} swipeDirection={null} onRequestClose={close}>
      <CameraController
        initialCameraType={initialCameraType}
        onBack={close}
        onImageSelected={(result) => {
          request?.resolve(result);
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
