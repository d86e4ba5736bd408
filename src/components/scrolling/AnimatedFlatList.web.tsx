import { useCallback, useMemo } from 'react';
import {
  FlatList,
  type ListRenderItemInfo,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  View,
} from 'react-native';
import type { AnimatedFlatListProps } from './animatedFlatListProps';
import { scrollDefaults } from './ScrollView';
import { AppTheme } from '../theme';

/** The list of the app's long lists. The browser has no pull to refresh. */
export function AnimatedFlatList<Item>(props: AnimatedFlatListProps<Item>) {
  const { onRefresh: _onRefresh, topOffset: _topOffset, scrollY, renderItem, extraData, ...list } = props;
  const follow = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) =>
    scrollY?.set(nativeEvent.contentOffset.y);
  const renderRow = useCallback(
    (info: ListRenderItemInfo<Item>) => <Row {...info} draw={renderItem} extraData={extraData} />,
    [renderItem, extraData],
  );
  return (
    <View style={AppTheme.flex}>
      <FlatList {...smooth} {...list} extraData={extraData} renderItem={renderItem && renderRow} onScroll={follow} />
    </View>
  );
}

/** Few rows at a time, so that each step fits into a frame. */
const smooth = {
  ...scrollDefaults,
  scrollEventThrottle: 16,
  windowSize: 7,
  maxToRenderPerBatch: 4,
  updateCellsBatchingPeriod: 16,
};

interface RowProps<Item> extends ListRenderItemInfo<Item> {
  draw: AnimatedFlatListProps<Item>['renderItem'];
  /** What the rows depend on besides their items. */
  extraData: unknown;
}

/** The browser's list draws all its rows again with every step of its scrolling: this keeps them as they are. */
function Row<Item>({ draw, extraData, item, index, separators }: RowProps<Item>) {
  return useMemo(
    () => draw?.({ item, index, separators }),
    // oxlint-disable-next-line react-hooks/exhaustive-deps
    [draw, extraData, item, index, separators],
  );
}
