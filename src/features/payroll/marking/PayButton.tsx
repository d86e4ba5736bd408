import { useEffect, useState } from 'react';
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
  onInk?: boolean;
  buttonStyle?: StyleProp<ViewStyle>;
}

/** The second click of a double one comes within this time. */
const CHANGE_MS = 600;

/** Marks a range paid, or takes the mark back. What is paid is quiet, so that what is left to do stands out. */
export function PayButton({ isPaid, loading, onPress, onInk = false, buttonStyle }: PayButtonProps) {
  // A press that comes as the button changes was meant for what it said before, and would undo that.
  const [settled, setSettled] = useState(isPaid);
  useEffect(() => {
    const timer = setTimeout(() => setSettled(isPaid), CHANGE_MS);
    return () => clearTimeout(timer);
  }, [isPaid]);
  const words = isPaid ? t('common:paid') : `${t('common:mark')} ${t('common:paid')}`;
  const isLight = isPaid && !onInk;
  const ink = isLight ? colors.highlight : colors.white;
  return (
    <PressSurface
      slop="small"
      busy={loading || settled !== isPaid}
      accessibilityLabel={words}
      onPress={onPress}
      pressedStyle={styles.pressed}
      style={[
        AppTheme.smallButton,
        styles.button,
        isPaid && { backgroundColor: onInk ? colors.darkGreyUnderlay : colors.lightGrey },
        buttonStyle,
      ]}
    >
      {loading ? (
        <Spinner color={ink} />
      ) : (
        <>
          <Text selectable={false} style={[AppTheme.subtitle, AppTheme.centerText, { color: ink }]}>
            {words}
          </Text>
          {isPaid && (
            <View aria-hidden>
              <AnimatedCheck size={20} color={isLight ? undefined : 'white'} />
            </View>
          )}
        </>
      )}
    </PressSurface>
  );
}

const styles = StyleSheet.create({
  button: { justifyContent: 'center', gap: spacing('xs'), paddingVertical: 0, backgroundColor: colors.green },
  pressed: { opacity: 0.8 },
});
