import { type RefObject, useCallback, useEffect, useRef, useState } from 'react';
import { useToast } from '@/components/feedback/toast';
import { useUpdatedRef } from '@/components/hooks/hooks';
import { generateUid } from '@/domain/utils/ids';
import { t } from '@/i18n';
import { SharedAudioRecording } from '@/services/audio/SharedAudioRecording';
import { uploadFile } from '@/services/files/fileStorage';
import { useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';
import type { Track } from './createTrack';
import { type HoldEffect, type HoldEvent, holdToRecord, IDLE } from './holdToRecord';
import { shortenSignature } from './metering';
import type { ChatSendButtonProps, UploadedRecording } from './sendButtonProps';

/** The panel comes in for this long before the microphone opens. */
export const START_DELAY = 250;

type Callbacks = Pick<ChatSendButtonProps, 'onSendRecording' | 'onRecordingActiveChange'>;

/** Runs the voice button's state machine against the track, the permission and the storage. */
export function useVoiceRecording(track: RefObject<Track | null>, callbacks: Callbacks) {
  const [state, setState] = useState(IDLE);
  // Gestures come faster than renders.
  const current = useRef(state);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const companyPin = useAppSelector((root) => getCompany(root)?.pin ?? '');
  const latest = useUpdatedRef({ ...callbacks, companyPin, toast: useToast() });

  useEffect(() => {
    void SharedAudioRecording.checkPermissions();
    return () => clearTimeout(timer.current);
  }, []);

  const report = useCallback(
    function report(event: HoldEvent) {
      const { onSendRecording, onRecordingActiveChange, toast } = latest.current;
      const effects: Record<HoldEffect, () => unknown> = {
        async ask() {
          const allowed = await SharedAudioRecording.requestPermissions();
          if (!allowed) toast.show(t('permissions:microphone_denied'), 'bottom');
          report('answered');
        },
        open() {
          onRecordingActiveChange(true);
          timer.current = setTimeout(() => report('panelShown'), START_DELAY);
        },
        record: () => track.current?.onStartRecord(),
        pause: () => track.current?.onPauseRecord(),
        async upload() {
          try {
            const recording = await uploadRecording(track.current, latest.current.companyPin);
            report('uploaded');
            if (recording) onSendRecording(recording);
          } catch {
            report('uploadFailed');
            toast.show(t('chatMessaging:audio_failed_to_upload'), 'bottom');
          }
        },
        close() {
          clearTimeout(timer.current);
          onRecordingActiveChange(false);
          void track.current?.cancelRecording();
        },
      };
      const mustAsk = event === 'hold' && !SharedAudioRecording.hasPermissions;
      const [next, effect] = holdToRecord(current.current, mustAsk ? 'holdWithoutPermission' : event);
      current.current = next;
      setState(next);
      if (effect) void effects[effect]();
    },
    [latest, track],
  );

  return [state, report] as const;
}

/** A hold that ended before any sound was heard leaves nothing to send. */
async function uploadRecording(track: Track | null, companyPin: string): Promise<UploadedRecording | undefined> {
  const recording = await track?.getRecording();
  if (!recording?.metering) return undefined;
  const { recordFile, recordTime, metering, ext } = recording;
  const stored = await uploadFile(recordFile, 'recordings', { companyPin, ext });
  return { ...stored, name: generateUid(), ext, duration: recordTime, metering: shortenSignature(metering) };
}
