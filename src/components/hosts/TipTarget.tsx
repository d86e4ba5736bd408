import { createContext, type ReactNode, use } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import type { TipId } from '@/store/tips';

export interface TipTargetProps extends Partial<TipId> {
  /** False keeps the tip back. */
  waitForCondition?: boolean;
  /** The hole over the view is this much larger. */
  padding?: number;
  borderRadius?: number;
  yOffset?: number;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

const drawPlain = ({ style, children }: TipTargetProps): ReactNode => <View style={style}>{children}</View>;

/** Draws a view that a tip can point at. The tips feature gives it. */
export const TipTargetContext = createContext(drawPlain);

/** A view that a tip can point at, once it has a tip and a group. */
export function TipTarget(props: TipTargetProps) {
  const draw = use(TipTargetContext);
  return props.tip && props.tipGroup ? draw(props) : drawPlain(props);
}
