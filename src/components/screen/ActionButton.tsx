import { memo, type Ref, useRef } from 'react';
import { type ColorValue, Platform, type StyleProp, StyleSheet, type View, type ViewStyle } from 'react-native';
import { isRTL } from '../theme/direction';
import { SvgIcon, SvgIds, type SvgId } from '../icons/Icon';
import { iconLabel } from '../icons/iconLabels';
import { PressSurface } from '../surfaces/PressSurface';
import { Spinner } from '../feedback/Spinner';
import { Text } from '../text/Text';
import { ACTION_BUTTON_SIZE, AppTheme, colors, spacing } from '../theme';
import { TipTarget, type TipTargetProps } from '../hosts/TipTarget';

export const ACTION_BUTTON_ICON_SIZE = 25;

interface ActionButtonProps extends Pick<TipTargetProps, 'tip' | 'tipGroup' | 'waitForCondition'> {
  onPress: () => void;
  svgId?: SvgId;
  color?: ColorValue;
  /** Makes the circle a pill. */
  title?: string;
  /** A spinner in place of the icon; presses still count. */
  loading?: boolean;
  disabled?: boolean;
  /** Phones only: a pill above the button, for a list that is still empty. */
  helpText?: string;
  /** False keeps the tip back. */
  isFocused?: boolean;
  /** The style of the column that holds the help and the button. */
  style?: StyleProp<ViewStyle>;
  accessibilityLabel?: string;
  ref?: Ref<View>;
}

const isWeb = Platform.OS === 'web';
const GUARD_TIME = 500;

/** The round button that floats over a list. */
export const ActionButton = memo(function ActionButton({ ref, ...props }: ActionButtonProps) {
  const { svgId = SvgIds.plus, color, title, loading = false, disabled, helpText, isFocused, style } = props;
  const press = useGuardedPress(props.onPress);
  const icon = loading ? (
    <Spinner size={ACTION_BUTTON_ICON_SIZE} color={colors.white} />
  ) : (
    <SvgIcon id={svgId} size={ACTION_BUTTON_ICON_SIZE} tint={colors.white} />
  );
  return (
    <TipTarget
      tip={props.tip}
      tipGroup={props.tipGroup}
      waitForCondition={props.waitForCondition !== false && isFocused !== false}
      borderRadius={ACTION_BUTTON_SIZE}
      padding={10}
      yOffset={Platform.OS === 'android' ? 1 : 0}
      style={[style, !isWeb && styles.column]}
    >
      {!isWeb && !!helpText && <HelpPill text={helpText} onPress={press} />}
      <PressSurface
        ref={ref}
        accessibilityLabel={props.accessibilityLabel ?? title ?? iconLabel(svgId)}
        aria-busy={loading}
        disabled={disabled}
        onPress={press}
        hoverStyle={AppTheme.shadowDark}
        pressedStyle={color ? styles.dimmed : styles.pressed}
        style={[actionButtonStyle, !!title && styles.pill, color !== undefined && { backgroundColor: color }]}
      >
        {icon}
        {!!title && <Text style={[AppTheme.titleWhite, styles.title]}>{title}</Text>}
      </PressSurface>
    </TipTarget>
  );
});

/** Takes a double tap for one press. Each press, counted or not, opens the guard again after a while. */
export function useGuardedPress(onPress: () => void): () => void {
  const guarded = useRef(false);
  return () => {
    if (!guarded.current) onPress();
    guarded.current = true;
    setTimeout(() => {
      guarded.current = false;
    }, GUARD_TIME);
  };
}

const HelpPill = ({ text, onPress }: { text: string; onPress: () => void }) => (
  <PressSurface slop="small" onPress={onPress} pressedStyle={styles.dimmed} style={styles.help}>
    <Text style={[AppTheme.title, styles.helpText]}>{text}</Text>
    <SvgIcon id={SvgIds.arrowDown} size={HELP_ICON_SIZE} tint={colors.empty} style={isRTL && styles.mirrored} />
  </PressSurface>
);

const HELP_ICON_SIZE = 28;
const HELP_PADDING = 3;

const styles = StyleSheet.create({
  button: {
    flexDirection: isWeb ? 'row' : 'row-reverse',
    alignItems: 'center',
    justifyContent: 'center',
    width: ACTION_BUTTON_SIZE,
    height: ACTION_BUTTON_SIZE,
    borderRadius: ACTION_BUTTON_SIZE / 2,
    backgroundColor: colors.highlight,
  },
  pill: { width: 'auto', paddingHorizontal: spacing('lg') },
  title: { marginHorizontal: 0, [isWeb ? 'marginStart' : 'marginEnd']: spacing('sm') },
  pressed: { backgroundColor: colors.highlightSecondary },
  dimmed: { opacity: 0.8 },
  column: { alignItems: 'flex-end' },
  help: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingStart: 12,
    paddingEnd: HELP_PADDING,
    // Puts the arrow over the button's centre.
    marginEnd: ACTION_BUTTON_SIZE / 2 - HELP_ICON_SIZE / 2 - HELP_PADDING,
    borderRadius: 100,
    backgroundColor: colors.white,
    opacity: 0.9,
  },
  helpText: { color: colors.empty },
  mirrored: { transform: [{ scaleX: -1 }] },
});

/** The round of every floating button. */
export const actionButtonStyle: StyleProp<ViewStyle> = [AppTheme.shadowDark, styles.button];
