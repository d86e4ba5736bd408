import { StyleSheet, View } from 'react-native';
import Svg, { Circle, G, Path } from '@/components/icons/svg';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { findLevels, type Point, smoothPath } from './chartGeometry';

export interface Line {
  key: string;
  color: string;
  values: readonly number[];
}

export interface Dot extends Point {
  line: Line;
  index: number;
  value: number;
}

interface LineChartProps {
  lines: readonly Line[];
  width: number;
  height: number;
  /** Under the two ends of the x axis; one alone stands in the middle. */
  labels: readonly string[];
  formatLevel: (value: number) => string;
  /** For screen readers. */
  describeDot: (dot: Dot) => string;
  onDotPress: (dot: Dot) => void;
}

const DOT_RADIUS = 5;
const RIM = 1.5;
const TARGET_SIZE = 28;
const TOP = spacing('xl');
const LABEL_HEIGHT = 18;
const MIN_GUTTER = 58;
/** Of a level's label, whose digits are of equal width. */
const CHARACTER_WIDTH = 7.5;

/** Lines over evenly spaced points, from zero up. Its parent keeps it left to right. */
export function LineChart({ lines, width, height, labels, formatLevel, describeDot, onDotPress }: LineChartProps) {
  const levels = findLevels(Math.max(0, ...lines.flatMap(({ values }) => values)));
  const highest = Math.max(...levels);
  const gutter = Math.max(MIN_GUTTER, formatLevel(highest).length * CHARACTER_WIDTH + spacing('sm'));
  const bottom = height - LABEL_HEIGHT - spacing('sm');
  const yOf = (value: number) => bottom - ((bottom - TOP) * value) / highest;
  const [left, right] = [gutter + DOT_RADIUS + RIM, width - DOT_RADIUS - RIM];
  const drawn = lines.map((line) => {
    const gaps = line.values.length - 1;
    const xOf = (index: number) => left + (right - left) * (gaps > 0 ? index / gaps : 0.5);
    return {
      ...line,
      dots: line.values.map((value, index): Dot => ({ line, index, value, x: xOf(index), y: yOf(value) })),
    };
  });
  const dots = drawn.flatMap((line) => line.dots);

  return (
    <View style={StyleSheet.absoluteFill} pointerEvents="box-none">
      <View aria-hidden pointerEvents="none">
        <Svg width={width} height={height}>
          {levels.map((level) => (
            <Path
              key={level}
              d={`M${gutter} ${yOf(level)}H${width}`}
              stroke={level ? colors.borderLight : colors.lightGreyUnderlay}
            />
          ))}
          {drawn.map((line) => (
            <G key={line.key}>
              <Path d={smoothPath(line.dots)} fill="none" stroke={line.color} strokeWidth={2.5} strokeLinecap="round" />
              {line.dots.map(({ index, x, y }) => (
                <Circle
                  key={index}
                  cx={x}
                  cy={y}
                  r={DOT_RADIUS + RIM / 2}
                  fill={line.color}
                  stroke={colors.white}
                  strokeWidth={RIM}
                />
              ))}
            </G>
          ))}
        </Svg>
        {levels.map((level) => (
          <View
            key={level}
            style={[styles.level, { top: yOf(level) - LABEL_HEIGHT / 2, width: gutter - spacing('sm') }]}
          >
            <AxisText>{formatLevel(level)}</AxisText>
          </View>
        ))}
        <View style={[styles.dates, { left: gutter }, labels.length === 1 && styles.centred]}>
          {labels.map((label, index) => (
            <AxisText key={index}>{label}</AxisText>
          ))}
        </View>
      </View>
      {dots.map((dot) => (
        <QuietSurface
          key={`${dot.line.key}-${dot.index}`}
          accessibilityLabel={describeDot(dot)}
          onPress={() => onDotPress(dot)}
          style={[styles.target, { left: dot.x - TARGET_SIZE / 2, top: dot.y - TARGET_SIZE / 2 }]}
        />
      ))}
    </View>
  );
}

const AxisText = ({ children }: { children: string }) => (
  <Text numberOfLines={1} maxFontSizeMultiplier={1} style={AppTheme.textSmallMeta}>
    {children}
  </Text>
);

const styles = StyleSheet.create({
  level: { position: 'absolute', left: 0, alignItems: 'flex-end' },
  dates: { position: 'absolute', right: 0, bottom: 0, flexDirection: 'row', justifyContent: 'space-between' },
  centred: { justifyContent: 'center' },
  target: { position: 'absolute', width: TARGET_SIZE, height: TARGET_SIZE, borderRadius: TARGET_SIZE / 2 },
});
