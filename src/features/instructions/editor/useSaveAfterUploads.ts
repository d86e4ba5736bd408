import { useState } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import { type DialogFrame, useSaving } from '@/components/dialogs/withFreshStart';
import { useOnChange } from '@/components/hooks/hooks';
import { askYesNo } from '@/domain/platform/alerts';
import { t } from '@/i18n';
import { holdingPage } from '@/services/device/holdPage';

/** Gets each upload of images as it starts. It ends when they are in the list. */
export type OnUpload = (upload: Promise<void>) => void;

/**
 * Holds a form's Save back until the images of its instructions have arrived; `onUpload` goes to the editor. After a failed
 * upload, which has told the user, the form stays open unsaved. One that is closed meanwhile, as with its screen, is saved all the
 * same, unless that means to cancel: then `isWanted` is false.
 */
export function useSaveAfterUploads(save: () => unknown, isWanted = true) {
  const [running, setRunning] = useState(0);
  const [waiting, setWaiting] = useState(false);
  if (waiting && !isWanted) setWaiting(false);
  // Runs after the render that has the images, so `save` knows them.
  useOnChange(waiting && running === 0, (isDue) => {
    if (!isDue) return;
    setWaiting(false);
    save();
  });

  const onUpload: OnUpload = async (upload) => {
    setRunning((count) => count + 1);
    await holdingPage(() => upload.catch(() => setWaiting(false)))();
    setRunning((count) => count - 1);
  };
  const uploading = running > 0;
  return { onUpload, uploading, waiting, setWaiting, requestSave: () => void (uploading ? setWaiting(true) : save()) };
}

/** The same for a form in a dialog. While its Save waits, `onLeave` takes it back and asks whether it was meant. */
export function useFormAfterUploads(save: () => unknown, { onRequestClose }: Pick<DialogFrame, 'onRequestClose'>) {
  const alert = useAlert();
  const { waiting, setWaiting, ...uploads } = useSaveAfterUploads(save);
  useSaving(waiting);
  const leave = async () => {
    setWaiting(false);
    const isMeant = await askYesNo(alert, t('common:unsaved_changes_title'), t('common:unsaved_changes_message'), t);
    if (isMeant) setWaiting(true);
    else onRequestClose();
  };
  return { ...uploads, waiting, onLeave: waiting ? leave : undefined };
}
