import { StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { useDialogTitleId } from '@/components/dialogs/dialogTitle';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { withDebouncedPress } from '@/components/surfaces/withDebouncedPress';
import { Text } from '@/components/text/Text';
import { AppTheme, BORDER_RADIUS, colors, iconSize, spacing } from '@/components/theme';
import { onInk } from '@/components/theme/surface';
import { t } from '@/i18n';
import type { TipData } from './tipData';

interface TipCardProps extends TipData {
  /** A card that fades out lets touches through. */
  active: boolean;
  onComplete: () => void;
  onDisable: () => void;
}

// The second half of a double click would end the next tip unread.
const NextButton = withDebouncedPress(ButtonSmall);

export const TipCard = ({ title, message, buttonLabel, active, onComplete, onDisable }: TipCardProps) => (
  <View {...onInk} pointerEvents={active ? 'auto' : 'none'} style={styles.card}>
    <Text id={useDialogTitleId()} role="heading" style={[AppTheme.titleExtraLargeWhite, styles.title]}>
      {title}
    </Text>
    <Text style={AppTheme.textMediumWhite}>{message}</Text>
    <View style={[AppTheme.rowBetween, styles.buttons]}>
      <NextButton
        lightStyle
        bigPadding
        label={buttonLabel ?? t('common:next')}
        onPress={onComplete}
        style={styles.next}
      />
      <QuietSurface slop="large" onPress={onDisable}>
        <Text style={AppTheme.textSmallWhite}>{t('common:turn_off_tips')}</Text>
      </QuietSurface>
    </View>
    <QuietSurface slop="large" accessibilityLabel={t('common:close')} onPress={onComplete} style={styles.close}>
      <Icon svgId={SvgIds.close} size={iconSize('sm')} tint={colors.white} />
    </QuietSurface>
  </View>
);

const styles = StyleSheet.create({
  card: {
    ...AppTheme.shadowDark,
    gap: spacing('xs'),
    padding: spacing('lg'),
    borderRadius: BORDER_RADIUS,
    backgroundColor: colors.highlight,
  },
  title: { marginEnd: spacing('xl') },
  buttons: { gap: spacing('lg'), marginTop: spacing('md') },
  next: { backgroundColor: colors.white },
  close: { position: 'absolute', top: spacing('lg'), end: spacing('lg') },
});
