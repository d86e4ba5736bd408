/*
 * Offers the drawing elements in the browser by creating plain SVG tags with the given props,
 * while the root goes through react-native-web, which understands React Native styles.
 */
import { createElement } from 'react';
import type * as Svg from 'react-native-svg';
import { unstable_createElement } from 'react-native-web';

/** The browser knows these shapes by itself, with the same properties. */
const shape =
  <Props extends object>(tag: string) =>
  (props: Props) =>
    createElement(tag, props);

export const Circle = shape<Svg.CircleProps>('circle');
export const ClipPath = shape<Svg.ClipPathProps>('clipPath');
export const Defs = shape<React.PropsWithChildren>('defs');
export const G = shape<Svg.GProps>('g');
export const LinearGradient = shape<Svg.LinearGradientProps>('linearGradient');
export const Mask = shape<Svg.MaskProps>('mask');
export const Path = shape<Svg.PathProps>('path');
export const Rect = shape<Svg.RectProps>('rect');
export const Stop = shape<Svg.StopProps>('stop');
export const Text = shape<Svg.TextProps>('text');
export const TSpan = shape<Svg.TSpanProps>('tspan');

/**
 * The caller's style comes second, so it can override the default. That default is declared below,
 * but is read only on rendering.
 */
export default (props: Svg.SvgProps) => unstable_createElement('svg', { ...props, style: [still, props.style] });

/**
 * Browsers let flex items shrink by default, React Native does not; this keeps drawings at their
 * size in a tight row.
 */
const still = { flexShrink: 0 };
