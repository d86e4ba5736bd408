import { useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useDialogTitleId } from '@/components/dialogs/dialogTitle';
import { useFormWrite } from '@/components/dialogs/useWrite';
import { withFreshStart } from '@/components/dialogs/withFreshStart';
import { Spinner } from '@/components/feedback/Spinner';
import { SheetModal } from '@/components/sheets/SheetModal';
import { SheetTextInput, SheetView } from '@/components/sheets/sheetViews';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { surface } from '@/components/theme/surface';
import { t } from '@/i18n';
import type { Draft, ShownMessage } from '../conversation/chatComponentProps';
import { MAX_MESSAGE_LENGTH } from './limits';

interface EditMessageModalProps {
  visible: boolean;
  message: ShownMessage | null;
  draft?: Draft;
  /** Also called when the sheet is closed. */
  onCancel: () => void;
  onSubmit: (messages: [ShownMessage]) => Promise<void>;
}

const sizing = Platform.OS === 'ios' && { snapPoints: undefined, enableDynamicSizing: true };

/** The editor of an own text. */
export const EditMessageModal = withFreshStart((props: EditMessageModalProps) => {
  const { visible, message, draft, onCancel, onSubmit } = props;
  const close = () => {
    if (draft) draft.edited = undefined;
    onCancel();
  };
  const { busy, write } = useFormWrite({ visible, onRequestClose: close });
  const save = (messageData: string) => {
    const failure = { toast: t('common:network_error_toast') };
    if (message) void write(() => onSubmit([{ ...message, messageData }]), { failure });
  };
  const keep = (messageData: string) => {
    if (draft && message) draft.edited = { ...message, messageData };
  };
  return (
    <SheetModal visible={visible} onRequestClose={close} keyboardBehavior="interactive" {...sizing}>
      <EditMessage
        initialText={draft?.edited?.messageData ?? message?.messageData ?? ''}
        saving={busy}
        onChange={keep}
        onCancel={close}
        onSave={save}
      />
    </SheetModal>
  );
});

interface EditMessageProps {
  initialText: string;
  saving: boolean;
  onChange: (text: string) => void;
  onCancel: () => void;
  onSave: (text: string) => void;
}

function EditMessage({ initialText, saving, onChange, onCancel, onSave }: EditMessageProps) {
  const [text, setText] = useState(initialText);
  // A browser would put the caret before the text.
  const [atEnd] = useState(Platform.OS === 'web' ? { start: text.length } : undefined);
  const { bottom } = useSafeAreaInsets();
  return (
    <SheetView style={{ paddingBottom: bottom }}>
      <View style={styles.header}>
        <QuietSurface slop="large" onPress={onCancel}>
          <Text style={AppTheme.textMediumMeta}>{t('common:cancel')}</Text>
        </QuietSurface>
        <Text id={useDialogTitleId()} role="heading" numberOfLines={1} style={styles.title}>
          {t('common:editing_message')}
        </Text>
        <QuietSurface slop="large" disabled={!text.trim()} onPress={() => onSave(text)}>
          {saving ? <Spinner /> : <Text style={styles.save}>{t('common:save')}</Text>}
        </QuietSurface>
      </View>
      <SheetTextInput
        {...surface({ focus: 'none' })}
        aria-label={t('common:your_message')}
        value={text}
        onChangeText={(typed) => {
          setText(typed);
          onChange(typed);
        }}
        maxLength={MAX_MESSAGE_LENGTH}
        selection={atEnd}
        multiline
        autoFocus
        style={styles.field}
      />
    </SheetView>
  );
}

const styles = StyleSheet.create({
  header: {
    ...AppTheme.row,
    ...AppTheme.borderLightBottom,
    gap: spacing('md'),
    height: 55,
    paddingHorizontal: spacing('lg'),
  },
  title: { ...AppTheme.titleLarge, flex: 1, textAlign: 'center' },
  save: { ...AppTheme.subtitleMedium, color: colors.highlight },
  field: { height: 200, padding: spacing('lg'), textAlignVertical: 'top' },
});
