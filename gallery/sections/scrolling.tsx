import { ScrollView, View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { useInverseSharedValue } from '@/components/motion/animations';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { useScrollHandler } from '@/components/scrolling/useScrollHandler';

const HEADER = 140;

/** Headers that fold while the list scrolls down, and come back when it scrolls up. */
export default function FoldingHeaders() {
  const { scrollTrans, onScroll, resetScroll } = useScrollHandler();
  const folded = useInverseSharedValue(scrollTrans);
  const height = useAnimatedStyle(() => ({ height: HEADER * scrollTrans.get() }));
  const cover = useAnimatedStyle(() => ({ opacity: folded.get() }));
  return (
    <View style={{ height: 480, maxWidth: 420, borderWidth: 1, borderColor: colors.borderLight }}>
      <ScrollView onScroll={onScroll} scrollEventThrottle={16} contentContainerStyle={{ paddingTop: HEADER }}>
        {Array.from({ length: 60 }, (_, index) => (
          <View key={index} style={AppTheme.listItem}>
            <Text>{`Row ${index + 1}`}</Text>
          </View>
        ))}
      </ScrollView>
      <Animated.View
        style={[{ position: 'absolute', top: 0, start: 0, end: 0, overflow: 'hidden' }, AppTheme.shadowBelow, height]}
      >
        <View style={{ height: HEADER, padding: spacing('lg'), backgroundColor: colors.white }}>
          <Text style={AppTheme.titleJumbo}>12 Thursday</Text>
          <Text style={AppTheme.altText} onPress={resetScroll}>
            Show whole
          </Text>
        </View>
        <Animated.View
          pointerEvents="none"
          style={[
            { position: 'absolute', top: 0, bottom: 0, start: 0, end: 0, backgroundColor: colors.darkGrey },
            cover,
          ]}
        />
      </Animated.View>
    </View>
  );
}
