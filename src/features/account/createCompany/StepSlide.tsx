import { type ReactNode, useEffect } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AppButton } from '@/components/buttons/AppButton';
import { isRTL } from '@/components/theme/direction';
import { KeyboardScrollView } from '@/components/keyboard/KeyboardScrollView';
import { pageInView } from '@/components/scrolling/pager';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, HORIZONTAL_PADDING, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { t } from '@/i18n';

interface StepSlideProps {
  step: number;
  currentStep: number;
  title: string;
  subtitle?: string;
  message?: string;
  children: ReactNode;
  nextStep: () => void;
  buttonTitle?: string;
  nextDisabled?: boolean;
  loading?: boolean;
  /** Shows what the owner agrees to by going on; a press on it opens the terms. */
  toggleTerms?: () => void;
  /** Nothing on it needs to stay over the keyboard. */
  keyboardDisabled?: boolean;
  /** The content scrolls by itself and gets all the height there is. */
  fillsHeight?: boolean;
  style?: StyleProp<ViewStyle>;
  innerStyle?: StyleProp<ViewStyle>;
  buttonStyle?: StyleProp<ViewStyle>;
}

const SLIDE_TIME = 300;

/** One page of the wizard. All lie side by side, as wide as the window, and keep what was entered. */
export function StepSlide({ step, currentStep, fillsHeight = false, keyboardDisabled, ...props }: StepSlideProps) {
  const { width, webLayout } = useDimensions();
  const { bottom } = useSafeAreaInsets();
  const isCurrent = step === currentStep;
  const place = useSharedValue(step - currentStep);
  useEffect(() => place.set(withTiming(step - currentStep, { duration: SLIDE_TIME })), [place, step, currentStep]);
  const moved = useAnimatedStyle(() => ({ transform: [{ translateX: place.get() * (isRTL ? -width : width) }] }));

  const content = <StepContent {...props} fillsHeight={fillsHeight} webLayout={webLayout} />;
  const around = [webLayout ? styles.widePage : styles.page, { paddingBottom: bottom + spacing('xl') }, props.style];
  return (
    <Animated.View {...pageInView(isCurrent)} style={[StyleSheet.absoluteFill, moved]}>
      {fillsHeight ? (
        <View style={[AppTheme.flex, around]}>{content}</View>
      ) : (
        <KeyboardScrollView enabled={isCurrent && !keyboardDisabled} contentContainerStyle={around}>
          {content}
        </KeyboardScrollView>
      )}
    </Animated.View>
  );
}

type ContentProps = Omit<StepSlideProps, 'step' | 'currentStep' | 'keyboardDisabled' | 'style'> & {
  webLayout: boolean;
};

function StepContent(props: ContentProps) {
  const { title, subtitle, message, webLayout, fillsHeight, toggleTerms } = props;
  return (
    <View
      style={[webLayout && styles.card, fillsHeight && (webLayout ? styles.highCard : AppTheme.flex), props.innerStyle]}
    >
      <View style={styles.titles}>
        <Text role="heading" style={webLayout ? AppTheme.titleExtraLarge : AppTheme.titleJumbo}>
          {title}
        </Text>
        {[subtitle, message].map(
          (line) =>
            line && (
              <Text key={line} style={AppTheme.textDescription}>
                {line}
              </Text>
            ),
        )}
      </View>
      {props.children}
      <AppButton
        highlighted
        title={props.buttonTitle ?? t('common:next')}
        disabled={props.nextDisabled}
        loading={props.loading}
        onPress={props.nextStep}
        style={props.buttonStyle}
      />
      {toggleTerms && (
        <Text style={styles.terms}>
          {'By continuing you are agreeing to our '}
          <Text role="link" onPress={toggleTerms} style={styles.link}>
            {'Terms & Conditions'}
          </Text>
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { paddingTop: spacing('xl'), paddingHorizontal: HORIZONTAL_PADDING },
  widePage: { alignItems: 'center', paddingTop: 96 },
  card: {
    width: 520,
    padding: spacing('xxl'),
    borderRadius: 16,
    backgroundColor: colors.white,
    ...AppTheme.shadow,
  },
  highCard: { flex: 1, maxHeight: 680 },
  titles: { gap: spacing('xs') },
  terms: { ...AppTheme.textSmallMeta, ...AppTheme.centerText, marginTop: spacing('lg') },
  link: { color: colors.highlight },
});
