import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { AnimatedCheck } from '@/components/animations/AnimatedCheck';
import { Spinner } from '@/components/feedback/Spinner';
import { PressSurface } from '@/components/surfaces/PressSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { t } from '@/i18n';

interface PayButtonProps {
  isPaid: boolean;
  loading: boolean;
  onPress: () => void;
  /** "Mark" stands over "Paid". */
  twoLines?: boolean;
  buttonStyle?: StyleProp<ViewStyle>;
}

export const payColor = (isPaid: boolean) => (isPaid ? colors.highlight : colors.green);

/** Marks a range paid, or takes the mark back. */
export function PayButton({ isPaid, loading, onPress, twoLines, buttonStyle }: PayButtonProps) {
  const words = isPaid ? [t('common:paid')] : [t('common:mark'), t('common:paid')];
  return (
    <PressSurface
      slop="small"
      busy={loading}
      accessibilityLabel={words.join(' ')}
      onPress={onPress}
      pressedStyle={styles.pressed}
      style={[AppTheme.smallButton, styles.button, { backgroundColor: payColor(isPaid) }, buttonStyle]}
    >
      {loading ? (
        <Spinner color={colors.white} />
      ) : (
        <>
          <Text selectable={false} style={[AppTheme.subtitleWhite, AppTheme.centerText]}>
            {words.join(twoLines ? '\n' : ' ')}
          </Text>
          {isPaid && (
            <View aria-hidden>
              <AnimatedCheck size={20} color="white" />
            </View>
          )}
        </>
      )}
    </PressSurface>
  );
}

const styles = StyleSheet.create({
  button: { justifyContent: 'center', gap: spacing('xs'), paddingVertical: 0 },
  pressed: { opacity: 0.8 },
});
