import { memo } from 'react';
import type { ColorValue, StyleProp, ViewStyle } from 'react-native';
import { getSvg } from './getSvg';
import type { SvgId } from './ids';

export interface SvgIconProps {
  id?: SvgId;
  size?: number;
  /** Instead of `size`, unless it is 0. */
  width?: number;
  height?: number;
  tint?: ColorValue;
  style?: StyleProp<ViewStyle>;
}

/** Lists are full of icons: one is drawn again only when one of these properties is another one. */
export const SvgIcon = memo(function SvgIcon({ id, size, width, height, tint, style = noStyle }: SvgIconProps) {
  const Drawing = getSvg(id);
  return <Drawing width={width || size} height={height || size} fill={tint} style={style} />;
});

const noStyle = {};
