import type { ReactNode, Ref } from 'react';
import { Pressable, type PressableProps, type StyleProp, type View, type ViewStyle } from 'react-native';
import { surface } from '../theme/surface';
import { AppTheme } from '../theme';

export interface PressSurfaceProps extends Omit<PressableProps, 'style' | 'children'> {
  style?: StyleProp<ViewStyle>;
  /** Laid over `style` while the surface is held down. */
  pressedStyle?: StyleProp<ViewStyle>;
  /** Laid over `style` while a mouse is over the surface. */
  hoverStyle?: StyleProp<ViewStyle>;
  slop?: 'small' | 'large';
  /** A spinner runs: presses do nothing, the look stays. */
  busy?: boolean;
  children?: ReactNode;
  ref?: Ref<View>;
}

interface PressState {
  pressed: boolean;
  /** Known in the browser only. */
  hovered?: boolean;
}

const slops = { small: AppTheme.hitSlop, large: AppTheme.hitSlopLarge };

/** What every button of the kit is pressed on. */
export function PressSurface(props: PressSurfaceProps) {
  const { style, pressedStyle, hoverStyle = AppTheme.shadow, slop, busy = false, onPress, ...rest } = props;
  return (
    <Pressable
      {...surface({ slop })}
      role="button"
      aria-busy={busy}
      hitSlop={slop && slops[slop]}
      onPress={busy ? undefined : onPress}
      style={({ pressed, hovered }: PressState) => [
        style,
        hovered && !busy && hoverStyle,
        pressed && !busy && pressedStyle,
      ]}
      {...rest}
    />
  );
}
