import { type ReactNode, useCallback, useMemo } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { AnimatedCheckbox } from './AnimatedCheckbox';
import { ChoiceSurface } from '../surfaces/ChoiceSurface';
import { AppTheme, BORDER_RADIUS, colors, spacing } from '../theme';

type DrawItem<Item> = (entry: { item: Item; index: number }) => ReactNode;

interface GridListProps<Item> {
  data: Item[];
  renderItem: DrawItem<Item>;
  style?: StyleProp<ViewStyle>;
}

/** Two cells side by side, row under row. Drawn again only when one of its properties is another one. */
export function GridListComp<Item>({ data, renderItem, style }: GridListProps<Item>) {
  return useMemo(
    () => (
      <View style={[styles.grid, style]}>
        {data.map((item, index) => (
          <View key={index} style={styles.cell}>
            {renderItem({ item, index })}
          </View>
        ))}
      </View>
    ),
    [data, renderItem, style],
  );
}

interface GridSelectProps<Item extends { id: string }> extends GridListProps<Item> {
  selected: string[];
  multiSelect?: boolean;
  onPress: (id: Item['id']) => void;
}

/** Cards to choose from: one, or with `multiSelect` any number. */
export function GridSelectComp<Item extends { id: string }>(props: GridSelectProps<Item>) {
  const { data, selected, multiSelect = false, onPress, renderItem, style } = props;
  const renderCard = useCallback<DrawItem<Item>>(
    (entry) => {
      const { id } = entry.item;
      const isSelected = selected.includes(id);
      return (
        <ChoiceSurface
          role={multiSelect ? 'checkbox' : 'radio'}
          aria-checked={isSelected}
          onPress={() => onPress(id)}
          pressedStyle={styles.selectedCard}
          style={[AppTheme.alignCenter, styles.card, isSelected && styles.selectedCard]}
        >
          {renderItem(entry)}
          <AnimatedCheckbox size={35} active={isSelected} style={styles.check} />
        </ChoiceSurface>
      );
    },
    [onPress, selected, multiSelect, renderItem],
  );
  return <GridListComp data={data} renderItem={renderCard} style={style} />;
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', rowGap: spacing('md') },
  cell: { width: '48%' },
  card: {
    height: 160,
    borderWidth: 1,
    borderColor: colors.borderLight,
    borderRadius: BORDER_RADIUS,
    backgroundColor: colors.white,
  },
  selectedCard: { borderColor: colors.highlight, backgroundColor: colors.bgAlt },
  check: { position: 'absolute', top: spacing('xs'), end: spacing('xs') },
});
