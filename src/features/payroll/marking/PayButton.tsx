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

/** Who presses again because nothing seemed to happen, or pays at the same moment as another admin, does so within this time. */
const CHANGE_MS = 2000;

/** Marks a range paid, or takes the mark back. What is paid is quiet, so that what is left to do stands out. */
export function PayButton({ isPaid, loading, onPress, onInk = false, buttonStyle }: PayButtonProps) {
  // A press that comes as the button changes was meant for what it said before, and would undo that.
  const [settled, setSettled] = useState(isPaid);
  useEffect(() => {
    // The spinner hides what it says.
    if (loading) return undefined;
    const timer = setTimeout(() => setSettled(isPaid), CHANGE_MS);
    return () => clearTimeout(timer);
  }, [isPaid, loading]);
  const wordsFor = (forPaid: boolean) => (forPaid ? t('common:paid') : `${t('common:mark')} ${t('common:paid')}`);
  const isLight = isPaid && !onInk;
  const ink = isLight ? colors.highlight : colors.white;
  const face = (forPaid: boolean) => {
    const isShown = !loading && forPaid === isPaid;
    return (
      <View aria-hidden={!isShown} style={[styles.face, !isShown && styles.unseen]}>
        <Text selectable={false} style={[AppTheme.subtitle, AppTheme.centerText, { color: ink }]}>
          {wordsFor(forPaid)}
        </Text>
        {forPaid && (
          <View aria-hidden style={styles.check}>
            {isShown && <AnimatedCheck size={CHECK} color={isLight ? undefined : 'white'} />}
          </View>
        )}
      </View>
    );
  };
  return (
    <PressSurface
      slop="small"
      busy={loading || settled !== isPaid}
      accessibilityLabel={wordsFor(isPaid)}
      onPress={onPress}
      pressedStyle={styles.pressed}
      style={[
        AppTheme.smallButton,
        styles.button,
        isPaid && { backgroundColor: onInk ? colors.darkGreyUnderlay : colors.lightGrey },
        buttonStyle,
      ]}
    >
      {/* Both are laid out, so that the button keeps its width when it is pressed. */}
      <View>
        {face(false)}
        {face(true)}
        {loading && <Spinner color={ink} />}
      </View>
    </PressSurface>
  );
}

const CHECK = 20;

const styles = StyleSheet.create({
  button: { justifyContent: 'center', paddingVertical: 0, backgroundColor: colors.green },
  face: { ...AppTheme.row, justifyContent: 'center', gap: spacing('xs') },
  unseen: { height: 0, opacity: 0 },
  check: { width: CHECK },
  pressed: { opacity: 0.8 },
});
