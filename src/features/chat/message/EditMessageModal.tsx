import { useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useDialogTitleId } from '@/components/dialogs/dialogTitle';
import { withFreshStart } from '@/components/dialogs/withFreshStart';
import { SheetModal } from '@/components/sheets/SheetModal';
import { SheetTextInput, SheetView } from '@/components/sheets/sheetViews';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { surface } from '@/components/theme/surface';
import { t } from '@/i18n';
import type { ShownMessage } from '../conversation/chatComponentProps';
import { MAX_MESSAGE_LENGTH } from './limits';

interface EditMessageModalProps {
  visible: boolean;
  message: ShownMessage | null;
  /** Also called when the sheet is closed. */
  onCancel: () => void;
  onSubmit: (messages: [ShownMessage]) => void;
}

const sizing = Platform.OS === 'ios' && { snapPoints: undefined, enableDynamicSizing: true };

/** The editor of an own text. */
export const EditMessageModal = withFreshStart(({ visible, ...editor }: EditMessageModalProps) => (
  <SheetModal visible={visible} onRequestClose={editor.onCancel} keyboardBehavior="interactive" {...sizing}>
    <EditMessage {...editor} />
  </SheetModal>
));

function EditMessage({ message, onCancel, onSubmit }: Omit<EditMessageModalProps, 'visible'>) {
  const [text, setText] = useState(message?.messageData ?? '');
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
        <QuietSurface slop="large" onPress={() => message && onSubmit([{ ...message, messageData: text }])}>
          <Text style={styles.save}>{t('common:save')}</Text>
        </QuietSurface>
      </View>
      <SheetTextInput
        {...surface({ focus: 'none' })}
        aria-label={t('common:your_message')}
        value={text}
        onChangeText={setText}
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
