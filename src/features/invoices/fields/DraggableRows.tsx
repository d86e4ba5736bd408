/*
 * Stacks rows that the user can reorder, while the parent owns the order. Each row reports its
 * height after layout, and during a drag rowOffset turns the heights and the dragged distance into
 * a shift for each row, without touching the list. On release dropPlace picks the new index and
 * onReorder hands the parent a reordered copy, which it must pass back as items. Handle translates
 * gestures, keys and accessibility actions into distances and steps, and knows nothing about the
 * other rows.
 */
import { type ReactNode, useMemo, useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { useUpdatedRef } from '@/components/hooks/hooks';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { AppTheme, BORDER_RADIUS, colors, iconSize, spacing } from '@/components/theme';
import { type Drag, dropPlace, moveItem, rowOffset } from './reorder';

interface DraggableRowsProps<Item> {
  items: readonly Item[];
  onReorder: (items: Item[]) => void;
  handleLabel: (item: Item) => string;
  renderItem: (item: Item) => ReactNode;
}

/** A few rows of any height, each moved by its handle: with a drag, the arrow keys or a screen reader. */
export function DraggableRows<Item extends { id: string }>(props: DraggableRowsProps<Item>) {
  const { items, onReorder, handleLabel, renderItem } = props;
  // Heights are kept by id, so they stay with their rows after a reorder. A row that has not been
  // laid out yet counts as 0.
  const [measured, setMeasured] = useState<Record<string, number>>({});
  const [drag, setDrag] = useState<Drag>();
  const heights = items.map(({ id }) => measured[id] ?? 0);
  // A move to the same place or past either end is dropped, so ArrowUp on the first row, from 0 to
  // -1, does not call onReorder.
  const move = (from: number, to: number) => {
    if (to !== from && to >= 0 && to < items.length) onReorder(moveItem(items, from, to));
  };
  return items.map((item, index) => (
    <View
      key={item.id}
      onLayout={({ nativeEvent: { layout } }) => setMeasured((held) => ({ ...held, [item.id]: layout.height }))}
      style={[
        styles.row,
        drag && { transform: [{ translateY: rowOffset(heights, drag, index) }] },
        drag?.from === index && styles.held,
      ]}
    >
      <Handle
        label={handleLabel(item)}
        place={index + 1}
        places={items.length}
        onStep={(step) => move(index, index + step)}
        onDrag={(distance) => setDrag({ from: index, distance })}
        onDrop={(distance) => {
          // The shifts end together with the drag, and the list then takes over the order they
          // showed. With heights 50, 100 and 50, releasing the first row at 51 moves it to index
          // 1, while at 49 it stays.
          setDrag(undefined);
          move(index, dropPlace(heights, { from: index, distance }));
        }}
      />
      {renderItem(item)}
    </View>
  ));
}

interface HandleProps {
  label: string;
  place: number;
  places: number;
  onStep: (step: number) => void;
  onDrag: (distance: number) => void;
  onDrop: (distance: number) => void;
}

function Handle(props: HandleProps) {
  const { label, place, places, onStep } = props;
  const latest = useUpdatedRef(props);
  // The gesture is built once and reaches the current callbacks through the ref, since each onDrag
  // renders this handle again in the middle of the drag. Beginning with distance 0 marks the row
  // as held before it moves. A cancelled gesture reports 0 as well, which drops the row where it
  // started.
  const pan = useMemo(
    () =>
      Gesture.Pan()
        .runOnJS(true)
        .minDistance(0)
        .onBegin(() => latest.current.onDrag(0))
        .onUpdate(({ translationY }) => latest.current.onDrag(translationY))
        .onFinalize(({ translationY }, isDropped) => latest.current.onDrop(isDropped ? translationY : 0)),
    [latest],
  );
  const onKeyDown = (event: { key: string; preventDefault: () => void }) => {
    // Keys outside the table give undefined and keep their normal effect, so Tab still leaves the
    // handle.
    const step = keySteps[event.key];
    if (!step) return;
    // The page would scroll as well.
    event.preventDefault();
    onStep(step);
  };
  return (
    <GestureDetector gesture={pan}>
      <View
        accessible
        role="slider"
        aria-label={label}
        aria-valuemin={1}
        aria-valuemax={places}
        aria-valuenow={place}
        {...(Platform.OS === 'web' ? { tabIndex: 0, onKeyDown } : { accessibilityActions })}
        onAccessibilityAction={({ nativeEvent }) => onStep(nativeEvent.actionName === 'increment' ? 1 : -1)}
        style={[styles.handle, grab]}
      >
        <Icon svgId={SvgIds.verticalDots} size={iconSize('sm')} tint={colors.grey} />
      </View>
    </GestureDetector>
  );
}

const keySteps: Record<string, number> = { ArrowUp: -1, ArrowDown: 1 };
/**
 * Incrementing raises the slider's value, which is the place counted from 1, so it moves the row
 * down, for example from 2 to 3. The handler takes any other action name as a step up.
 */
const accessibilityActions = [{ name: 'increment' }, { name: 'decrement' }];
const grab: object = Platform.OS === 'web' ? { cursor: 'grab' } : {};

const styles = StyleSheet.create({
  row: { flexDirection: 'row', marginHorizontal: -spacing('md'), paddingEnd: spacing('md') },
  held: { ...AppTheme.shadowDark, zIndex: 1, borderRadius: BORDER_RADIUS, backgroundColor: colors.white },
  handle: { justifyContent: 'flex-end', padding: spacing('sm'), borderRadius: BORDER_RADIUS },
});
