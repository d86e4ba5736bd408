import { type ColorValue, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { AppTheme, colors, iconSize as sizeOf } from '@/components/theme';
import { isRTL } from '@/components/theme/direction';
import type { DateKeys } from '@/domain/constants';
import { t } from '@/i18n';
import { useAppDispatch } from '@/store/hooks';
import { stepDay, stepRange } from '../selection';

interface PrevNextLook {
  iconSize?: number;
  iconColor?: ColorValue;
  style?: StyleProp<ViewStyle>;
  buttonStyle?: StyleProp<ViewStyle>;
}

interface PrevNextProps extends PrevNextLook {
  onPrev: () => void;
  onNext: () => void;
  /** Tells screen readers what is stepped, where a screen has two pairs. */
  label?: string;
}

const [back, forward] = isRTL ? [SvgIds.arrowRight, SvgIds.arrowLeft] : [SvgIds.arrowLeft, SvgIds.arrowRight];

export function PrevNext(props: PrevNextProps) {
  const { onPrev, onNext, label, iconSize = sizeOf('sm'), iconColor = colors.darkGrey, style, buttonStyle } = props;
  const button = { hitSlop: 4, style: [styles.button, buttonStyle] };
  return (
    <View role="group" aria-label={label} style={[AppTheme.row, style]}>
      <QuietSurface {...button} accessibilityLabel={t('common:prev')} onPress={onPrev}>
        <Icon svgId={back} size={iconSize} tint={iconColor} />
      </QuietSurface>
      <QuietSurface {...button} accessibilityLabel={t('common:next')} onPress={onNext}>
        <Icon svgId={forward} size={iconSize} tint={iconColor} />
      </QuietSurface>
    </View>
  );
}

/** Moves the selected day of a date key. */
export function PrevNextDay({ dateKey, ...look }: PrevNextLook & { dateKey: DateKeys }) {
  const dispatch = useAppDispatch();
  const step = (by: 1 | -1) => () => dispatch(stepDay(dateKey, by));
  return <PrevNext {...look} label={t('common:date')} onPrev={step(-1)} onNext={step(1)} />;
}

/** Moves a date key by a pay period or a month. */
export function PrevNextRange({ dateKey, ...look }: PrevNextLook & { dateKey: DateKeys }) {
  const dispatch = useAppDispatch();
  const step = (by: 1 | -1) => () => dispatch(stepRange(dateKey, by));
  return <PrevNext {...look} label={t('common:calendar')} onPrev={step(-1)} onNext={step(1)} />;
}

const styles = StyleSheet.create({ button: { ...AppTheme.alignCenter, width: 36, height: 36, borderRadius: 18 } });
