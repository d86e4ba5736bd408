import type { ReactNode } from 'react';
import {
  type ColorValue,
  type Insets,
  Pressable,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { iconLabel } from './iconLabels';
import type { SvgId } from './ids';
import { SvgIcon } from './SvgIcon';
import { surface } from '../theme/surface';
import { Text } from '../text/Text';
import { AppTheme, colors, iconSize } from '../theme';

export { SvgIds, type SvgId } from './ids';
export { SvgIcon } from './SvgIcon';

export interface IconProps {
  svgId?: SvgId;
  size?: number;
  /** Each replaces `size` in its direction. */
  svgWidth?: number;
  svgHeight?: number;
  tint?: ColorValue;
  /** The drawing's style. */
  style?: StyleProp<ViewStyle>;
  /** The touch target's style. */
  containerStyle?: StyleProp<ViewStyle>;
  /** The style of the box that centres drawing and caption. */
  innerStyle?: StyleProp<ViewStyle>;
  /** A caption under the drawing. */
  title?: string;
  onPress?: () => void;
  withHitSlop?: Insets | boolean;
  /** What a screen reader calls the pressable icon: its caption or a common name for the drawing unless given. */
  accessibilityLabel?: string;
}

const defaultTint = colors.text;
const defaultSize = iconSize('sm');
const noStyle = {};

export function Icon(props: IconProps) {
  const { svgId, size = defaultSize, svgWidth, svgHeight, tint = defaultTint, style = noStyle, title } = props;
  return (
    <TouchTarget {...props}>
      <View style={[styles.inner, props.innerStyle]}>
        {svgId && <SvgIcon id={svgId} size={size} tint={tint} style={style} width={svgWidth} height={svgHeight} />}
        {!!title && <Text style={[AppTheme.textExtraSmall, styles.title, { color: tint }]}>{title}</Text>}
      </View>
    </TouchTarget>
  );
}

/** An icon without an action is a plain view: lists are full of them. */
function TouchTarget(props: IconProps & { children: ReactNode }) {
  const { onPress, containerStyle, withHitSlop, svgId, title, children } = props;
  if (!onPress) return <View style={containerStyle}>{children}</View>;
  return (
    <Pressable
      {...surface({ slop: withHitSlop ? 'large' : undefined })}
      role="button"
      accessibilityLabel={props.accessibilityLabel ?? (title || iconLabel(svgId))}
      hitSlop={withHitSlop === true ? AppTheme.hitSlopLarge : withHitSlop || undefined}
      onPress={onPress}
      style={containerStyle}
    >
      {children}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  inner: { alignItems: 'center', justifyContent: 'center' },
  title: { marginTop: 3 },
});
