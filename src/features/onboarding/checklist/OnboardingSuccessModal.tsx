/*
 * Congratulates the user in a dialog under a layer of confetti, and leaves in two stages. The
 * button, the back press and the dialog's own request to close all call `hide`, which only turns
 * `visible` off. The fade follows from that, and `onClose` comes at its end. The parent should
 * therefore keep this mounted until `onClose`, or the fade is cut short.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { CheckConfettiAnimation, ConfettiAnimation } from '@/components/animations/confettiAnimations';
import { AppButton } from '@/components/buttons/AppButton';
import { DialogView } from '@/components/dialogs/DialogView';
import { useBackPress } from '@/components/hooks/useBackPress';
import { AnimationPlayer } from '@/components/motion/AnimationPlayer';
import { MotionView } from '@/components/motion/MotionView';
import { useFade } from '@/components/motion/useFade';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, MAX_CENTER_MODAL_WIDTH, spacing } from '@/components/theme';
import { Z_INDEX } from '@/domain/constants';
import { t } from '@/i18n';

/**
 * Keyframes for the card: it starts 10 points below its place and rises into it within 200 ms.
 */
const RISE = { from: { transform: [{ translateY: 10 }] }, to: { transform: [{ translateY: 0 }] } };

/** The end of the set-up checklist. `onClose` is called once it has faded out. */
export function OnboardingSuccessModal({ onClose }: { onClose: () => void }) {
  // Nothing turns this on again, so another showing needs a new mount. The provider sees to that
  // by rendering the dialog only while `complete` is set.
  const [visible, setVisible] = useState(true);
  const hide = () => setVisible(false);
  const { fadeStyle } = useFade(visible, { onGone: onClose });
  useBackPress(visible, hide);
  const title = t('onboarding:complete_title');
  // The confetti comes after the card and so is drawn over it. Its wrapper takes no pointer
  // events, otherwise it would swallow the presses meant for the button.
  return (
    <DialogView active={visible} label={title} onRequestClose={hide} style={styles.layer}>
      <MotionView style={[styles.shade, fadeStyle]}>
        <MotionView style={[AppTheme.innerModal, styles.card, { animationName: RISE, animationDuration: 200 }]}>
          <AnimationPlayer autoPlay source={CheckConfettiAnimation} style={styles.check} />
          <Text role="heading" style={[AppTheme.titleExtraLarge, AppTheme.centerText]}>
            {title}
          </Text>
          <Text style={[AppTheme.textMediumMeta, AppTheme.centerText, styles.message]}>
            {t('onboarding:complete_message')}
          </Text>
          <AppButton highlighted title={t('common:continue')} onPress={hide} style={styles.button} />
        </MotionView>
        <View pointerEvents="none" style={StyleSheet.absoluteFill}>
          <AnimationPlayer autoPlay resizeMode="cover" source={ConfettiAnimation} style={styles.confetti} />
        </View>
      </MotionView>
    </DialogView>
  );
}

/**
 * The layer fills its parent at the modal level, and the shade centres the card in it. The card
 * takes the full width up to its maximum.
 */
const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, zIndex: Z_INDEX.modal },
  shade: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    padding: spacing('lg'),
    backgroundColor: colors.lightShadow,
  },
  card: {
    width: '100%',
    maxWidth: MAX_CENTER_MODAL_WIDTH,
    alignItems: 'center',
    gap: spacing('sm'),
    padding: spacing('xl'),
  },
  check: { width: 120, height: 120 },
  message: { maxWidth: 300 },
  button: { marginTop: spacing('lg') },
  confetti: { width: '100%', height: '100%' },
});
