import { useEffect, useRef } from 'react';
import { Platform, View } from 'react-native';
import type { Lookup } from '@/i18n';
import { useAlert } from '../dialogs/alert';
import { AppCenterModal } from '../dialogs/AppCenterModal';
import { mediaOptions, type OnMediaPicked, pickMedia } from './mediaOptions';
import { OptionItem } from '../pickers/OptionItem';
import { spacing } from '../theme';

interface MediaUploadOptionsModalProps {
  visible?: boolean;
  onRequestClose: () => void;
  onMediaPicked?: OnMediaPicked;
  /** Gets the reading of what was chosen, as it starts. It ends when `onMediaPicked` has the result, and fails with it. */
  onReading?: (reading: Promise<void>) => void;
  disableVideo?: boolean;
  t: Lookup;
}

/** Lets choose between the camera and the library. Where there is only one way, it is taken at once. */
export function MediaUploadOptionsModal(props: MediaUploadOptionsModalProps) {
  const { visible = false, onRequestClose, onMediaPicked, onReading, disableVideo = false, t } = props;
  const alert = useAlert();
  const options = mediaOptions(disableVideo);
  type Option = (typeof options)[number];
  const run = (option: Option) => {
    const reading: Promise<void> = pickMedia(option, { alert, t, onMediaPicked, onChosen: () => onReading?.(reading) });
    // The user knows already, and mostly nobody else waits for it.
    reading.catch(() => {});
  };

  // iOS opens nothing over a dialog that is about to go.
  const waiting = useRef<Option>(undefined);
  const choose = (option: Option) => {
    onRequestClose();
    if (Platform.OS === 'ios') waiting.current = option;
    else run(option);
  };
  const runWaiting = () => {
    if (waiting.current) run(waiting.current);
    waiting.current = undefined;
  };

  const [only, second] = options;
  const isDirect = only !== undefined && !second;
  useEffect(() => {
    if (visible && isDirect) choose(only);
    // Opening is what asks for it.
    // oxlint-disable-next-line react-hooks/exhaustive-deps
  }, [visible]);
  if (isDirect) return null;
  return (
    <AppCenterModal
      tapToDismiss
      role="menu"
      visible={visible}
      onRequestClose={onRequestClose}
      onDismiss={runWaiting}
      innerStyle={{ padding: spacing('xs') }}
    >
      <View role="menu">
        {options.map((option, index) => (
          <OptionItem
            key={option.value}
            option={{ value: option.value, icon: option.icon, text: t(option.text) }}
            lastItem={index === options.length - 1}
            onPress={() => choose(option)}
          />
        ))}
      </View>
    </AppCenterModal>
  );
}
