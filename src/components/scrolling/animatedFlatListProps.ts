import type { Ref } from 'react';
import type { FlatList, FlatListProps } from 'react-native';
import type { SharedValue } from 'react-native-reanimated';

type ReplacedProps = 'onScroll' | 'onRefresh' | 'refreshing' | 'refreshControl' | 'CellRendererComponent';

export interface AnimatedFlatListProps<Item> extends Omit<FlatListProps<Item>, ReplacedProps> {
  /** Called once for each pull beyond its distance; phones only. Its result is not awaited. */
  onRefresh?: () => unknown;
  /** Follows the scroll offset. */
  scrollY?: SharedValue<number>;
  /** Where the refresh band opens, from the top of the list. */
  topOffset?: number;
  ref?: Ref<FlatList>;
}
