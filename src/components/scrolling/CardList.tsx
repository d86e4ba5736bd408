import { StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ACTION_BUTTON_CONTAINER_SPACE, AppTheme, spacing } from '../theme';
import { useDimensions } from '../theme/useDimensions';
import { AnimatedFlatList } from './AnimatedFlatList';
import type { AnimatedFlatListProps } from './animatedFlatListProps';

/** A screen's list, with room for the floating button. In the wide layout it is one card, as high as its rows. */
export function CardList<Item>({ contentContainerStyle, ...list }: AnimatedFlatListProps<Item>) {
  const { webLayout } = useDimensions();
  const { bottom } = useSafeAreaInsets();
  const space = ACTION_BUTTON_CONTAINER_SPACE + bottom;
  return (
    <AnimatedFlatList
      {...list}
      style={AppTheme.screenContainer}
      contentContainerStyle={[
        webLayout ? [AppTheme.card, styles.card, { marginBottom: space + spacing('sm') }] : { paddingBottom: space },
        contentContainerStyle,
      ]}
    />
  );
}

const styles = StyleSheet.create({
  card: { margin: spacing('xl'), overflow: 'hidden' },
});
