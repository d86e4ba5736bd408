import { type ReactNode, useMemo, useState } from 'react';
import { Platform } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { useSheet } from '@/components/hooks/useSheet';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { CameraModal } from '../camera/CameraModal';
import type { CameraHandle } from '../camera/cameraTypes';
import { PhotoClockInExplanationModal } from '../camera/PhotoClockInExplanationModal';
import { takeClockPhoto } from './clockPhoto';
import { makeWorkDayOperations, type WorkDayOperations } from './workDayOperations';

/** Gives an editor its operations, and shows the dialogs that their photos need. */
export function WorkDayProvider({ children }: { children: (operations: WorkDayOperations) => ReactNode }) {
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const hasOwnCamera = useAppSelector(
    (state) => Platform.OS !== 'web' && state.app.advancedSettings.simplifiedCameraEnabled,
  );
  const [camera, setCamera] = useState<CameraHandle | null>(null);
  const { open: openExplanation, subject: goOn, modal: explanation } = useSheet<() => void>();

  const operations = useMemo(() => {
    const explain = () => new Promise<void>(openExplanation);
    const takePhoto = () => takeClockPhoto({ alert, explain, openCamera: camera?.open });
    return dispatch(makeWorkDayOperations(alert, takePhoto));
  }, [alert, camera, dispatch, openExplanation]);

  return (
    <>
      {children(operations)}
      {/* A camera opened over a closing window would go with it. */}
      <PhotoClockInExplanationModal {...explanation} onDismiss={goOn} />
      {hasOwnCamera && <CameraModal ref={setCamera} />}
    </>
  );
}
