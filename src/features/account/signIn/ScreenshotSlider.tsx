import { useId, useRef } from 'react';
import { type FlatList, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, { type SharedValue, useAnimatedScrollHandler, useSharedValue } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import Svg, { Circle, Defs, LinearGradient, Stop } from '@/components/icons/svg';
import { useOpacityAnimatedStyle } from '@/components/motion/animations';
import { distanceFromStart } from '@/components/scrolling/sideways';
import { useLayoutSize } from '@/components/hooks/hooks';
import { colors, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { AnimatedPagination } from './AnimatedPagination';
import { AuthSlide, type Slide } from './AuthSlide';
import { PayrollScene, ReportScene } from './slides/payScenes';
import { ClockInScene, GpsScene, ScheduleScene } from './slides/timeScenes';
import { useFlatListAutoScroll } from './useFlatListAutoScroll';

/** In English for everybody, like the pictures. */
const slides: Slide[] = [
  {
    title: 'Clock In and Out',
    message: 'Clock in and out with one tap.\nYour hours are kept for you.',
    Picture: ClockInScene,
  },
  {
    title: 'GPS Timesheets',
    message: 'Record where each shift starts and ends,\nright on the timesheet.',
    Picture: GpsScene,
  },
  {
    title: 'Reports Exporting',
    message: 'Send the hours of a pay period\nas a PDF or a spreadsheet file.',
    Picture: ReportScene,
  },
  {
    title: 'Simplified Payroll',
    message: 'See what each person is owed\nand mark them paid on pay day.',
    Picture: PayrollScene,
  },
  {
    title: 'Employee Scheduling',
    message: 'Plan shifts for one day or every week,\nand everyone sees their own.',
    Picture: ScheduleScene,
  },
];

/** What the app can do, slide by slide. */
export function ScreenshotSlider({ style }: { style?: StyleProp<ViewStyle> }) {
  const { width } = useDimensions();
  const { top } = useSafeAreaInsets();
  const { handleLayout, layout } = useLayoutSize();
  const scrollX = useSharedValue(0);
  const fade = useOpacityAnimatedStyle(layout !== null);
  return (
    <View onLayout={handleLayout} style={[styles.slider, style]}>
      {layout && <Waves width={width} height={layout.height} />}
      <AnimatedPagination
        slideWidth={width}
        slideCount={slides.length}
        scrollX={scrollX}
        inactiveColor="rgba(255, 255, 255, 0.36)"
        activeColor={colors.white}
        style={[styles.dots, { top: top + spacing('md') }]}
      />
      <Animated.View style={fade}>
        {layout && <SlideList height={layout.height} topSpace={top + DOTS_HEIGHT} scrollX={scrollX} />}
      </Animated.View>
    </View>
  );
}

interface SlideListProps {
  height: number;
  topSpace: number;
  scrollX: SharedValue<number>;
}

function SlideList({ height, topSpace, scrollX }: SlideListProps) {
  const { width } = useDimensions();
  const list = useRef<FlatList<Slide>>(null);
  const onScroll = useAnimatedScrollHandler((event) => scrollX.set(distanceFromStart(event)));
  useFlatListAutoScroll(list, scrollX, slides.length);
  return (
    <Animated.FlatList
      ref={list}
      horizontal
      data={slides}
      keyExtractor={({ title }) => title}
      renderItem={({ item }) => <AuthSlide {...item} height={height} topSpace={topSpace} />}
      getItemLayout={(_data, index) => ({ length: width, offset: width * index, index })}
      snapToInterval={width}
      decelerationRate="fast"
      disableIntervalMomentum
      showsHorizontalScrollIndicator={false}
      scrollEventThrottle={16}
      onScroll={onScroll}
    />
  );
}

const DOTS_HEIGHT = spacing('md') + 8;

const WAVES = [
  { radius: 0.44, opacity: 0.2 },
  { radius: 0.533, opacity: 0.155 },
  { radius: 0.64, opacity: 0.11 },
];

/** Rings that run out from the pictures and fade towards the texts. */
function Waves({ width, height }: { width: number; height: number }) {
  const id = useId();
  const side = Math.min(width, height * 0.64);
  const center = height - side * 0.57;
  return (
    <Svg width={width} height={height} style={StyleSheet.absoluteFill}>
      <Defs>
        <LinearGradient
          id={id}
          gradientUnits="userSpaceOnUse"
          x1={0}
          y1={center - side * 0.39}
          x2={0}
          y2={center - side * 0.18}
        >
          <Stop offset={0} stopColor={colors.white} stopOpacity={0} />
          <Stop offset={1} stopColor={colors.white} stopOpacity={1} />
        </LinearGradient>
      </Defs>
      {WAVES.map(({ radius, opacity }) => (
        <Circle
          key={radius}
          cx={width / 2}
          cy={center}
          r={side * radius}
          fill="none"
          stroke={`url(#${id})`}
          strokeWidth={1.5}
          opacity={opacity}
        />
      ))}
    </Svg>
  );
}

const styles = StyleSheet.create({
  slider: { flex: 1, justifyContent: 'flex-end', overflow: 'hidden', backgroundColor: colors.highlight },
  dots: { position: 'absolute', zIndex: 1 },
});
