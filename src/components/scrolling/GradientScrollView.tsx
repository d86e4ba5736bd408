import { LinearGradient } from 'expo-linear-gradient';
import { type ReactNode, type Ref, useImperativeHandle, useRef } from 'react';
import {
  Platform,
  type ScrollView,
  type ScrollViewProps,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import Animated, {
  type AnimatedStyle,
  useAnimatedReaction,
  useAnimatedScrollHandler,
  useAnimatedStyle,
  useDerivedValue,
  useSharedValue,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { shadeColor } from '@/domain/company/colors';
import { isRTL } from '../theme/direction';
import { edgeOpacities } from './scrollEdges';
import { scrollDefaults } from './ScrollView';
import { spacing } from '../theme';

export interface GradientScrollViewHandle {
  /** Of a row. */
  scrollToStart: () => void;
}

interface GradientScrollViewProps {
  children?: ReactNode;
  scrollViewProps?: Omit<ScrollViewProps, 'onScroll'>;
  containerStyle?: StyleProp<ViewStyle>;
  /** What the ends fade into. */
  color?: string;
  innerRef?: Ref<GradientScrollViewHandle>;
}

/** A scroll view whose ends fade while there is more beyond them. */
export function GradientScrollView(props: GradientScrollViewProps) {
  const { children, scrollViewProps = {}, containerStyle, color = '#fff', innerRef } = props;
  const { horizontal = false, onContentSizeChange, onLayout, ...rest } = scrollViewProps;
  const view = useRef<ScrollView>(null);
  const scrollToEnd = () => view.current?.scrollToEnd({ animated: true });
  // Phones take the right end for the last one in both directions.
  const scrollToStart = () => (isRTL && Platform.OS !== 'web' ? scrollToEnd() : view.current?.scrollTo({ x: 0 }));
  useImperativeHandle(innerRef, () => ({ scrollToStart }));

  const offset = useSharedValue(0);
  const totalSize = useSharedValue(0);
  const layoutSize = useSharedValue(0);
  const onScroll = useAnimatedScrollHandler(({ contentOffset }) =>
    offset.set(horizontal ? contentOffset.x : contentOffset.y),
  );
  const countsDown = !!horizontal && isRTL && Platform.OS === 'web';
  const edges = useDerivedValue(() =>
    edgeOpacities({ offset: offset.get(), totalSize: totalSize.get(), layoutSize: layoutSize.get() }, countsDown),
  );
  const near = useAnimatedStyle(() => ({ opacity: edges.get().near }));
  const far = useAnimatedStyle(() => ({ opacity: edges.get().far }));

  useAnimatedReaction(
    () => totalSize.get() - layoutSize.get() - offset.get() < 0,
    (isBeyondEnd) => {
      // Android leaves the view where it was when its content shrinks.
      if (Platform.OS === 'android' && isBeyondEnd) scheduleOnRN(scrollToEnd);
    },
  );

  return (
    <View style={containerStyle}>
      <Animated.ScrollView
        {...scrollDefaults}
        {...rest}
        ref={view}
        horizontal={horizontal}
        scrollEventThrottle={16}
        onScroll={onScroll}
        onContentSizeChange={(width, height) => {
          totalSize.set(horizontal ? width : height);
          onContentSizeChange?.(width, height);
        }}
        onLayout={(event) => {
          const { width, height } = event.nativeEvent.layout;
          layoutSize.set(horizontal ? width : height);
          onLayout?.(event);
        }}
      >
        {children}
      </Animated.ScrollView>
      <View pointerEvents="none" style={StyleSheet.absoluteFill}>
        <GradientView horizontal={!!horizontal} color={color} style={near} />
        <GradientView isBottom horizontal={!!horizontal} color={color} style={far} />
      </View>
    </View>
  );
}

interface GradientViewProps {
  /** The far end: the bottom, or the right. */
  isBottom?: boolean;
  horizontal: boolean;
  color: string;
  style: AnimatedStyle<ViewStyle>;
}

function GradientView({ isBottom = false, horizontal, color, style }: GradientViewProps) {
  const clear = shadeColor(color, 0);
  const end = horizontal ? { x: 1, y: 0 } : { x: 0, y: 1 };
  const place = horizontal ? (isBottom ? styles.right : styles.left) : isBottom ? styles.bottom : styles.top;
  return (
    <Animated.View style={[styles.fade, place, style]}>
      <LinearGradient
        colors={isBottom ? [clear, color] : [color, clear]}
        start={{ x: 0, y: 0 }}
        end={end}
        style={StyleSheet.absoluteFill}
      />
    </Animated.View>
  );
}

const THICKNESS = spacing('lg');
/** Right to left, phones take `left` for the right side. */
const [LEFT, RIGHT] = isRTL && Platform.OS !== 'web' ? (['right', 'left'] as const) : (['left', 'right'] as const);

const styles = StyleSheet.create({
  fade: { position: 'absolute' },
  top: { top: 0, start: 0, end: 0, height: THICKNESS },
  bottom: { bottom: 0, start: 0, end: 0, height: THICKNESS },
  left: { [LEFT]: 0, top: 0, bottom: 0, width: THICKNESS },
  right: { [RIGHT]: 0, top: 0, bottom: 0, width: THICKNESS },
});
