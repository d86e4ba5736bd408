import { View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedScrollHandler } from 'react-native-reanimated';
import type { AnimatedFlatListProps } from './animatedFlatListProps';
import { RefreshIndicator } from './RefreshIndicator';
import { scrollDefaults } from './ScrollView';
import { AppTheme } from '../theme';
import { usePullToRefresh } from './usePullToRefresh';

/** The list of the app's long lists, with a pull to refresh of its own. */
export function AnimatedFlatList<Item>(props: AnimatedFlatListProps<Item>) {
  const { onRefresh, scrollY, topOffset, style, ...list } = props;
  const { gesture, scrollPosition, listStyle, ...indicator } = usePullToRefresh(onRefresh);
  const onScroll = useAnimatedScrollHandler(({ contentOffset }) => {
    scrollPosition.set(contentOffset.y);
    scrollY?.set(contentOffset.y);
  });
  return (
    <View style={AppTheme.flex}>
      <GestureDetector gesture={gesture}>
        <Animated.FlatList
          {...scrollDefaults}
          scrollEventThrottle={16}
          {...list}
          onScroll={onScroll}
          style={[listStyle, style]}
        />
      </GestureDetector>
      <RefreshIndicator {...indicator} topOffset={topOffset} />
    </View>
  );
}
