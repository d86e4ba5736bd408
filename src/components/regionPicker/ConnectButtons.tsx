import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Lookup } from '@/i18n';
import { AppButton } from '../buttons/AppButton';
import { colors, fontScale, spacing } from '../theme';
import { ITEM_HEIGHT } from './wheel';

interface ConnectButtonsProps {
  /** The lower edge of the band. */
  top: number;
  onDone: () => void;
  onCancel: () => void;
  t: Lookup;
}

/** A line ties the buttons to the band: "Done" takes what it shows. */
export const ConnectButtons = memo(function ConnectButtons({ top, onDone, onCancel, t }: ConnectButtonsProps) {
  return (
    <View style={[styles.container, { top }]}>
      <View style={styles.line} />
      <View style={styles.buttons}>
        <AppButton highlighted title={t('common:done')} onPress={onDone} style={styles.button} />
        <AppButton title={t('common:cancel')} onPress={onCancel} style={styles.button} />
      </View>
    </View>
  );
});

/** Two fit beside the column of flags. */
const BUTTON_WIDTH = 120 * fontScale;

const styles = StyleSheet.create({
  container: { position: 'absolute', start: 20, bottom: spacing('md'), pointerEvents: 'box-none' },
  // In a low window the line gives way first; then the buttons stand side by side.
  line: {
    flexGrow: 1,
    flexBasis: spacing('md'),
    width: 4,
    maxHeight: ITEM_HEIGHT,
    marginStart: BUTTON_WIDTH / 2 - 2,
    backgroundColor: colors.highlight,
    pointerEvents: 'none',
  },
  buttons: {
    flexShrink: 1,
    flexWrap: 'wrap',
    alignContent: 'flex-start',
    gap: spacing('sm'),
    pointerEvents: 'box-none',
  },
  button: { width: BUTTON_WIDTH },
});
