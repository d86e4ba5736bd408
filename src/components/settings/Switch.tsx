import { type ColorValue, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, { type CSSTransitionProperties } from 'react-native-reanimated';
import { ChoiceSurface } from '../surfaces/ChoiceSurface';
import { isRTL } from '../theme/direction';
import { colors } from '../theme';
import { surface } from '../theme/surface';

interface SwitchProps {
  active?: boolean;
  /** Without it the switch only shows its state, and the row around it takes the presses. */
  onSwitch?: () => void;
  size?: number;
  /** The knob's colours. */
  activeColor?: ColorValue;
  inactiveColor?: ColorValue;
  /** The track's colours. */
  activeTrackColor?: ColorValue;
  inactiveTrackColor?: ColorValue;
  activeBorderColor?: ColorValue;
  inactiveBorderColor?: ColorValue;
  accessibilityLabel?: string;
  /** The row around it tells screen readers. */
  'aria-hidden'?: boolean;
  style?: StyleProp<ViewStyle>;
}

const BORDER = 2;
const KNOB_EDGE = 3;

/** The on/off control. */
export function Switch(props: SwitchProps) {
  const { active = false, onSwitch, size = 26, activeColor = colors.highlight } = props;
  const { inactiveColor = colors.lightGreyUnderlay, activeTrackColor = colors.highlightFaded } = props;
  const {
    inactiveTrackColor = colors.bg,
    activeBorderColor = activeColor,
    inactiveBorderColor = inactiveColor,
  } = props;
  const knob = size - 5;
  const travel = 2 * (size - BORDER - KNOB_EDGE) - knob;
  const track = [
    styles.track,
    { width: 2 * size, height: size + 4 },
    active
      ? { backgroundColor: activeTrackColor, borderColor: activeBorderColor }
      : { backgroundColor: inactiveTrackColor, borderColor: inactiveBorderColor },
    props.style,
  ];
  const knobView = (
    <Animated.View
      style={[
        styles.knob,
        sliding,
        {
          width: knob,
          height: knob,
          backgroundColor: active ? activeColor : inactiveColor,
          transform: [{ translateX: active ? (isRTL ? -travel : travel) : 0 }],
        },
      ]}
    />
  );
  if (props['aria-hidden'] && !onSwitch) {
    return (
      <View {...surface()} aria-hidden style={track}>
        {knobView}
      </View>
    );
  }
  return (
    <ChoiceSurface
      role="switch"
      aria-checked={active}
      aria-hidden={props['aria-hidden']}
      accessibilityLabel={props.accessibilityLabel}
      slop="small"
      hoverStyle={null}
      disabled={!onSwitch}
      {...(!onSwitch && inert)}
      onPress={onSwitch}
      style={track}
    >
      {knobView}
    </ChoiceSurface>
  );
}

/** The row under it is pressed instead. */
const inert = { pointerEvents: 'none', tabIndex: -1 } as const;

const sliding: CSSTransitionProperties = {
  transitionProperty: ['transform', 'backgroundColor'],
  transitionDuration: 200,
  transitionTimingFunction: 'ease-in-out',
};

const styles = StyleSheet.create({
  track: { justifyContent: 'center', borderWidth: BORDER, borderRadius: 100 },
  knob: { position: 'absolute', start: KNOB_EDGE, borderRadius: 100 },
});
