import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Svg, { Circle, G } from '@/components/icons/svg';
import { colors } from '@/components/theme';
import type { Category } from './categories';

interface WorkDayTotalsProgressProps {
  /** From the outside in. */
  categories: readonly Category[];
  total?: number;
  size: number;
  style?: StyleProp<ViewStyle>;
}

/** A ring for each category's share of the time. The cards are its legend, and all that a screen reader needs. */
export function WorkDayTotalsProgress({ categories, total = 0, size, style }: WorkDayTotalsProgressProps) {
  return (
    <View aria-hidden style={[{ width: size }, styles.square, style]}>
      <Svg width="100%" height="100%" viewBox={`0 0 ${SIDE} ${SIDE}`}>
        {categories.map(({ title, color, duration = 0 }, index) => {
          const r = CENTER - STROKE / 2 - index * STEP;
          const ring = { cx: CENTER, cy: CENTER, r, fill: 'none', strokeWidth: STROKE };
          const length = 2 * Math.PI * r;
          return (
            <G key={title} transform={`rotate(-90 ${CENTER} ${CENTER})`}>
              <Circle {...ring} stroke={colors.lightGrey} />
              {duration > 0 && (
                <Circle
                  {...ring}
                  stroke={color}
                  strokeLinecap="round"
                  strokeDasharray={`${Math.min(1, duration / total) * length} ${length}`}
                />
              )}
            </G>
          );
        })}
      </Svg>
    </View>
  );
}

const SIDE = 300;
const CENTER = SIDE / 2;
const STROKE = SIDE / 15;
const STEP = STROKE * 1.42;

const styles = StyleSheet.create({ square: { aspectRatio: 1 } });
