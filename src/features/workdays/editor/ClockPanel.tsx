/*
 * Stacks the running notice, the clock-in section and, where editor.canDelete allows it, a delete
 * button on a white panel. The single value saves.running steers two of them: 'clockIn' hides the
 * notice, and 'deletion' puts the delete button in its loading state.
 */
import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { DeleteButton } from '@/components/dialogs/dialogButtons';
import { colors, HORIZONTAL_PADDING, spacing } from '@/components/theme';
import { shadeColor } from '@/domain/company/colors';
import { ClockInSection } from '../clock/ClockInSection';
import type { Editor } from './useEditor';
import { RunningNotice } from './RunningNotice';
import type { Saves } from './useSaves';

const FADE = [shadeColor(colors.white, 0), colors.white] as const;

/** The buttons that start, stop and submit, which are always in view. */
export function ClockPanel({ editor, saves }: { editor: Editor; saves: Saves }) {
  const { bottom } = useSafeAreaInsets();
  const { running } = saves;
  // The bottom inset is added to the padding, so the buttons clear the system's edge area while
  // the white background still fills it.
  return (
    <View style={[styles.panel, { paddingBottom: bottom + spacing('lg') }]}>
      {/* Over what scrolls away under the panel. */}
      <LinearGradient pointerEvents="none" colors={FADE} style={styles.fade} />
      {running !== 'clockIn' && <RunningNotice editor={editor} />}
      <ClockInSection editor={editor} saves={saves} />
      {editor.canDelete && (
        <DeleteButton loading={running === 'deletion'} onPress={saves.handleDelete} style={styles.delete} />
      )}
    </View>
  );
}

/**
 * The fade's negative top equals its height, which puts it exactly above the panel; change both
 * together. Being absolute, it adds no gap to the column.
 */
const styles = StyleSheet.create({
  panel: { gap: spacing('md'), paddingHorizontal: HORIZONTAL_PADDING, backgroundColor: colors.white },
  fade: { position: 'absolute', top: -spacing('md'), start: 0, end: 0, height: spacing('md') },
  delete: { marginVertical: -spacing('xs') },
});
