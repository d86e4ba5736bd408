import { type RefObject, useCallback, useEffect, useRef, useState } from 'react';
import { useToast } from '@/components/feedback/toast';
import { useUpdatedRef } from '@/components/hooks/hooks';
import type { ChatRecording } from '@/domain/records/chat';
import { generateUid } from '@/domain/utils/ids';
import { useVideo } from '@/features/onboarding/views';
import { t } from '@/i18n';
import { SharedAudioRecording } from '@/services/audio/SharedAudioRecording';
import type { Track } from './createTrack';
import { type HoldEffect, type HoldEvent, holdToRecord, IDLE } from './holdToRecord';
import { shortenSignature } from './metering';
import type { ChatSendButtonProps } from './sendButtonProps';

/** The panel comes in for this long before the microphone opens. */
export const START_DELAY = 250;

type Callbacks = Pick<ChatSendButtonProps, 'onSendRecording' | 'onRecordingActiveChange'>;

/** Runs the voice button's state machine against the track and the permission. */
export function useVoiceRecording(track: RefObject<Track | null>, callbacks: Callbacks) {
  const [state, setState] = useState(IDLE);
  // Gestures come faster than renders.
  const current = useRef(state);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const latest = useUpdatedRef({ ...callbacks, ...useVideo(), toast: useToast() });

  useEffect(() => {
    void SharedAudioRecording.checkPermissions();
    return () => clearTimeout(timer.current);
  }, []);

  const report = useCallback(
    function report(event: HoldEvent) {
      const { onSendRecording, onRecordingActiveChange, closeVideo, toast } = latest.current;
      const effects: Record<HoldEffect, () => unknown> = {
        async ask() {
          const allowed = await SharedAudioRecording.requestPermissions();
          if (!allowed) toast.show(t('permissions:microphone_denied'), 'bottom');
          report('answered');
        },
        open() {
          onRecordingActiveChange(true);
          // Its sound would be recorded, and its end takes the microphone away on iPhones.
          closeVideo();
          timer.current = setTimeout(() => report('panelShown'), START_DELAY);
        },
        record: () => track.current?.onStartRecord(),
        pause: () => track.current?.onPauseRecord(),
        async send() {
          const recording = await finishRecording(track.current);
          report('sent');
          if (recording) onSendRecording(recording);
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
async function finishRecording(track: Track | null): Promise<ChatRecording | undefined> {
  const recording = await track?.getRecording();
  if (!recording?.metering) return undefined;
  const { recordFile, recordTime, metering, ext } = recording;
  const sound = { ext, duration: recordTime, metering: shortenSignature(metering) };
  return { type: 'audio', uri: recordFile, storagePath: null, local: true, name: generateUid(), ...sound };
}
