import { LinearGradient } from 'expo-linear-gradient';
import { useId } from 'react';
import { type ColorValue, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { LETTERS } from '@/domain/platform/wordmark';
import Svg, { Circle, ClipPath, Defs, G, LinearGradient as Gradient, Path, Rect, Stop } from './svg';
import { Icon, SvgIds } from './Icon';
import { LETTERS_BOX } from './glyphs';
import { colors } from '../theme';

/** The tile's colours from its top to its bottom. */
const TILE = ['#0B7285', '#0C4A57'] as const;
const WORDMARK = { width: 443, height: 86 };

interface AppLogoTextProps {
  height?: number;
  /** Sets the height too, when given. */
  width?: number;
  /** The letters' colour. White ones stand on ink, where the tile is white as well. */
  color?: ColorValue;
  style?: StyleProp<ViewStyle>;
}

/** The wordmark: the tile with the ring and the product's name. It never mirrors. */
export function AppLogoText({ height = 30, width, color = 'white', style }: AppLogoTextProps) {
  const id = useId();
  const gradient = `url(#${id}-tile)`;
  const onInk = color === 'white' || color === colors.white;
  const size = width
    ? { width, height: (width * WORDMARK.height) / WORDMARK.width }
    : { width: (height * WORDMARK.width) / WORDMARK.height, height };
  const side = WORDMARK.height;
  return (
    <Svg {...size} viewBox={`0 0 ${WORDMARK.width} ${side}`} style={style} accessibilityLabel="Ovanto">
      <Defs>
        <ClipPath id={`${id}-clip`}>
          <Rect width={WORDMARK.width} height={side} />
        </ClipPath>
        <Gradient id={`${id}-tile`} gradientUnits="userSpaceOnUse" x1="0" y1="0" x2="0" y2={side}>
          <Stop offset="0" stopColor={TILE[0]} />
          <Stop offset="1" stopColor={TILE[1]} />
        </Gradient>
      </Defs>
      <G clipPath={`url(#${id}-clip)`}>
        <Path d={LETTERS} fill={color} />
        <Rect width={side} height={side} rx={side / 4} fill={onInk ? colors.white : gradient} />
        <G fill="none" stroke={onInk ? gradient : colors.white} strokeWidth="10.5" strokeLinecap="round">
          <Circle cx="43" cy="43" r="23.5" />
          <Path d="M43 43l16.6-16.6" />
        </G>
      </G>
    </Svg>
  );
}

interface AppIconSvgProps {
  size: number;
  style?: StyleProp<ViewStyle>;
}

/** The app's icon as a tile. */
export function AppIconSvg({ size, style }: AppIconSvgProps) {
  return (
    <LinearGradient
      colors={TILE}
      style={[styles.tile, { width: size, height: size, borderRadius: size * 0.25 }, style]}
    >
      <Icon svgId={SvgIds.logo} tint={colors.white} size={size * 0.675} />
    </LinearGradient>
  );
}

interface OvantoLogoTextProps {
  /** The height. */
  size?: number;
  color?: ColorValue;
  style?: StyleProp<ViewStyle>;
}

/** The product's name alone. */
export function OvantoLogoText({ size = 30, color, style }: OvantoLogoTextProps) {
  const svgWidth = (size * LETTERS_BOX.width) / LETTERS_BOX.height;
  return <Icon svgId={SvgIds.logoText} svgHeight={size} svgWidth={svgWidth} tint={color} containerStyle={style} />;
}

const styles = StyleSheet.create({
  tile: { alignItems: 'center', justifyContent: 'center' },
});
