import { memo } from 'react';
import { StyleSheet } from 'react-native';
import type { Lookup } from '@/i18n';
import { useDialogTitleId } from '../dialogs/dialogTitle';
import { Text } from '../text/Text';
import { AppTheme, colors } from '../theme';
import { ITEM_HEIGHT } from './wheel';

interface SelectRegionTextProps {
  /** Of the picker. */
  height: number;
  t: Lookup;
}

export const SelectRegionText = memo(function SelectRegionText({ height, t }: SelectRegionTextProps) {
  const place = height < MIN_HEIGHT ? styles.hidden : { bottom: height / 2 + ITEM_HEIGHT };
  return (
    <Text
      // Out of sight it still names the dialog.
      id={useDialogTitleId()}
      role="heading"
      numberOfLines={2}
      // Large as it is.
      maxFontSizeMultiplier={1}
      style={[AppTheme.titleJumbo, styles.title, place]}
    >
      {t('common:select_region')}
    </Text>
  );
});

/** In lower windows the title would lie on the search field. */
const MIN_HEIGHT = 400;

const styles = StyleSheet.create({
  title: {
    position: 'absolute',
    start: 20,
    // The column of flags stays free.
    end: 80,
    fontSize: 39,
    lineHeight: 52,
    color: colors.highlight,
    pointerEvents: 'none',
  },
  hidden: { display: 'none' },
});
