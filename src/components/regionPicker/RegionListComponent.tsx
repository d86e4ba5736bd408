import { memo, type Ref } from 'react';
import { Platform, View } from 'react-native';
import Animated, { type SharedValue } from 'react-native-reanimated';
import type { Country } from '@/domain/regions/countries';
import { RegionItem } from './RegionItem';
import type { WheelRow } from './useRowsInSight';
import { useWheelScroll } from './useWheelScroll';
import { ITEM_HEIGHT } from './wheel';

interface RegionListProps {
  rows: readonly WheelRow[];
  /** How many rows there are with those out of sight. */
  count: number;
  chosen?: Country;
  /** How far the wheel has turned. */
  offset: SharedValue<number>;
  /** Above the first and below the last row, so that each of them can stand under the band. */
  space: number;
  onPress: (code: string, index: number) => void;
  /** Somebody takes hold of the wheel. */
  onHold: () => void;
  onRest: () => void;
  onContentSizeChange?: () => void;
  ref: Ref<Animated.ScrollView>;
}

/** The wheel: a column of flags that comes to rest with one of them under the band. */
export const RegionListComponent = memo(function RegionListComponent(props: RegionListProps) {
  const { rows, count, chosen, offset, space, onPress, onHold, onRest, onContentSizeChange, ref } = props;
  const scroll = useWheelScroll({ offset, onHold, onRest });
  return (
    <Animated.ScrollView
      {...scroll}
      ref={ref}
      {...listRole}
      onContentSizeChange={onContentSizeChange}
      bounces={false}
      overScrollMode="never"
      showsVerticalScrollIndicator={false}
      contentContainerStyle={{ paddingVertical: space, paddingHorizontal: 20 }}
    >
      <View style={{ height: count * ITEM_HEIGHT }}>
        {Platform.OS === 'web' && <SnapPoints count={count} />}
        {rows.map(({ region, index }) => (
          <RegionItem
            key={region.alpha2}
            name={region.name}
            code={region.alpha2}
            index={index}
            selected={region === chosen}
            onPress={onPress}
          />
        ))}
      </View>
    </Animated.ScrollView>
  );
});

/** Browsers snap to elements, and choose among them when a throw begins: there must be one for every row. */
const SnapPoints = memo(function SnapPoints({ count }: { count: number }) {
  return Array.from({ length: count }, (_, index) => <View key={index} style={snapPoint} />);
});

const snapPoint: object = { height: ITEM_HEIGHT, scrollSnapAlign: 'center' };

export const WHEEL_ID = 'region-wheel';
// The toolkit's types know fewer roles than the page.
const listRole: object = { id: WHEEL_ID, role: 'listbox' };
