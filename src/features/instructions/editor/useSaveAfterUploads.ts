import { useState } from 'react';
import { useOnChange } from '@/components/hooks/hooks';
import { holdingPage } from '@/services/device/holdPage';

/** Gets each upload of images as it starts. It ends when they are in the list. */
export type OnUpload = (upload: Promise<void>) => void;

/**
 * Holds a form's Save back until the images of its instructions have arrived; `onUpload` goes to the editor. After a failed
 * upload, which has told the user, the form stays open unsaved.
 */
export function useSaveAfterUploads(save: () => unknown, isOpen: boolean) {
  const [running, setRunning] = useState(0);
  const [waiting, setWaiting] = useState(false);
  if (waiting && !isOpen) setWaiting(false);
  // Runs after the render that has the images, so `save` knows them.
  useOnChange(running, () => {
    if (running > 0 || !waiting) return;
    setWaiting(false);
    save();
  });

  const onUpload: OnUpload = async (upload) => {
    setRunning((count) => count + 1);
    await holdingPage(() => upload.catch(() => setWaiting(false)))();
    setRunning((count) => count - 1);
  };
  const uploading = running > 0;
  return { onUpload, uploading, waiting, requestSave: () => void (uploading ? setWaiting(true) : save()) };
}
