import { memo, useRef } from 'react';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { useToast } from '@/components/feedback/toast';
import { SvgIds } from '@/components/icons/Icon';
import { isRTL } from '@/components/theme/direction';
import { t } from '@/i18n';
import { AudioRecordingTrack } from './AudioRecordingTrack';
import type { Track } from './createTrack';
import { RecordingPanel } from './RecordingPanel';
import { RoundButton } from './RoundButton';
import type { ChatSendButtonProps } from './sendButtonProps';
import { BUTTON_SLOP, useHoldGesture } from './useHoldGesture';
import { useVoiceRecording } from './useVoiceRecording';

/** Sends the text. Without one it is held to record, dragged over the field to discard and up to go on hands-free. */
export const ChatSendButton = memo(function ChatSendButton(props: ChatSendButtonProps) {
  const { hasText, canRecord, onSend, ...callbacks } = props;
  const toast = useToast();
  const track = useRef<Track>(null);
  const [state, report] = useVoiceRecording(track, callbacks);
  const { phase, locked } = state;
  const canHold = canRecord && !hasText && !locked && phase !== 'asking' && phase !== 'sending';
  const { gesture, held, panX, panY } = useHoldGesture(canHold, report);
  const underFinger = useAnimatedStyle(() => ({
    transform: [
      { translateX: Math.min(panX.get(), 0) * (isRTL ? -1 : 1) },
      { translateY: Math.min(panY.get(), 0) },
      { scale: 1 + 0.2 * held.get() },
    ],
  }));

  const handleOnPress = () => {
    if (locked) report('send');
    else if (hasText) onSend();
    else if (phase === 'idle') toast.show(t('chatMessaging:audio_tip'), 'bottom');
  };
  // A screen reader cannot hold and drag.
  const recordHandsFree = () => {
    report('hold');
    report('lock');
  };

  return (
    <>
      <RecordingPanel state={state} onEvent={report} panX={panX}>
        <AudioRecordingTrack
          ref={track}
          onRecordEnd={() => report('finished')}
          onRecordingFailed={() => report('discard')}
        />
      </RecordingPanel>
      <GestureDetector gesture={gesture}>
        <Animated.View style={underFinger}>
          <RoundButton
            icon={hasText || locked ? SvgIds.send : SvgIds.mic}
            hitSlop={BUTTON_SLOP}
            onPress={handleOnPress}
            accessibilityActions={canHold ? [{ name: 'record', label: t('chatMessaging:record') }] : []}
            onAccessibilityAction={recordHandsFree}
          />
        </Animated.View>
      </GestureDetector>
    </>
  );
});
