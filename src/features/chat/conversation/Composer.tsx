/*
 * Holds the text being typed and turns it, or a finished recording, into calls of onSend. Typing
 * updates local state, which an effect copies into the draft object; sending reads the trimmed
 * text through a ref and empties the field. The recording state belongs to the parent instead: the
 * send button reports it, and it comes back as a prop that locks the field.
 */
import { memo, useCallback, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useOnChange, useUpdatedRef } from '@/components/hooks/hooks';
import { Spinner } from '@/components/feedback/Spinner';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { AppTheme, colors, iconSize, spacing, SPINNER_SIZE } from '@/components/theme';
import { isRTL } from '@/components/theme/direction';
import type { ChatRecording } from '@/domain/records/chat';
import { t } from '@/i18n';
import { MAX_MESSAGE_LENGTH } from '../message/limits';
import { ChatSendButton } from '../voice/ChatSendButton';
import type { Draft, OnSend } from './chatComponentProps';
import { messageColumn } from './messageColumn';
import { ComposerField } from './ComposerField';

interface ComposerProps {
  /** The text is dropped when this ends. */
  isActive: boolean;
  /**
   * Changed in place, not copied: whoever holds the object finds the latest text in it, and a
   * later mount starts from there.
   */
  draft?: Draft;
  /** Until the chat has loaded, a sent text waits in the field and nothing is recorded. */
  hasChat: boolean;
  isRecording: boolean;
  onSend: OnSend;
  onAttach: () => void;
  /** A spinner stands in for the icon; presses still count. */
  isAttaching: boolean;
  onRecordingActiveChange: (active: boolean) => void;
}

/** The toolbar under the messages. The text is its own, so that typing renders nothing else. */
export const Composer = memo(function Composer(props: ComposerProps) {
  const { isActive, draft, hasChat, isRecording, onSend, onAttach, isAttaching, onRecordingActiveChange } = props;
  const [text, setText] = useState(draft?.text ?? '');
  // Emptying the field, on sending or on becoming inactive, reaches the draft through here as
  // well.
  useEffect(() => {
    if (draft) draft.text = text;
  }, [draft, text]);
  const [waiting, setWaiting] = useState<string>();
  const [isFocused, setIsFocused] = useState(false);

  // A ref keeps the text out of the dependencies of sendText, which would otherwise be a new
  // function after each change.
  const typed = useUpdatedRef(text.trim());
  // Blank text does nothing. With a chat, ' hi ' goes out as 'hi' and the field is emptied;
  // without one, the field keeps its text and the trimmed copy is noted.
  const sendText = useCallback(() => {
    if (!typed.current) return;
    if (!hasChat) return setWaiting(typed.current);
    onSend([{ text: typed.current }]);
    setText('');
  }, [hasChat, onSend, typed]);
  useOnChange(isActive, () => {
    if (!isActive) setText('');
    // A text that was changed while it waited is a draft again.
    else if (waiting === typed.current) sendText();
    setWaiting(undefined);
  });
  // A recording goes without text messages, so null comes first, followed by the kind and a list
  // of one.
  const sendRecording = useCallback((recording: ChatRecording) => onSend(null, 'audio', [recording]), [onSend]);

  // The icon turns transparent under the spinner and is not removed, which keeps the button in
  // place. Trimming for hasText matches the check in sendText.
  return (
    <View style={styles.ground}>
      <View style={styles.toolbar}>
        <View style={[styles.row, isFocused && styles.focused]}>
          <Icon
            svgId={SvgIds.attach}
            size={iconSize('lg')}
            tint={isAttaching ? 'transparent' : colors.highlight}
            accessibilityLabel={t('chatMessaging:attach')}
            onPress={onAttach}
            containerStyle={styles.attach}
          />
          {isAttaching && <Spinner style={styles.attaching} />}
          <ComposerField
            value={text}
            onChangeText={setText}
            onSend={sendText}
            onFocus={() => setIsFocused(true)}
            onBlur={() => setIsFocused(false)}
            editable={!isRecording}
            maxLength={MAX_MESSAGE_LENGTH}
            placeholder={t('common:your_message')}
            accessibilityLabel={t('common:your_message')}
            style={styles.field}
          />
        </View>
        <ChatSendButton
          hasText={text.trim() !== ''}
          canRecord={hasChat}
          onSend={sendText}
          onSendRecording={sendRecording}
          onRecordingActiveChange={onRecordingActiveChange}
        />
      </View>
    </View>
  );
});

const HEIGHT = AppTheme.messagingInput.minHeight;
/**
 * Centres the spinner on the attach button, which is HEIGHT square: a height of 44 and a spinner
 * of 20 would give 12 on each side.
 */
const SPINNER_MARGIN = (HEIGHT - SPINNER_SIZE) / 2;

/**
 * Aligning to the end keeps the buttons at the bottom when the field grows taller, and the spinner
 * is placed from the bottom to stay with its icon.
 */
const styles = StyleSheet.create({
  ground: { backgroundColor: colors.lightGrey },
  toolbar: {
    ...messageColumn,
    flexDirection: 'row',
    alignItems: 'flex-end',
    gap: spacing('sm'),
    paddingHorizontal: spacing('md'),
    paddingVertical: spacing('sm'),
  },
  row: { ...AppTheme.row, flex: 1, minHeight: HEIGHT, borderRadius: HEIGHT / 2, backgroundColor: colors.white },
  focused: { boxShadow: `0 0 0 1px ${colors.highlight}` },
  attach: { ...AppTheme.avatar, alignSelf: 'flex-end', width: HEIGHT, height: HEIGHT },
  attaching: { position: 'absolute', start: SPINNER_MARGIN, bottom: SPINNER_MARGIN, pointerEvents: 'none' },
  field: {
    flex: 1,
    minWidth: 0,
    paddingTop: 11,
    paddingBottom: 11,
    paddingEnd: spacing('lg'),
    textAlign: isRTL ? 'right' : 'left',
  },
});
