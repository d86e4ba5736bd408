import { memo, useCallback, useEffect, useMemo, useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { EmptyText } from '@/components/feedback/emptyStates';
import { Spinner } from '@/components/feedback/Spinner';
import { useLayoutSize, useUpdatedRef } from '@/components/hooks/hooks';
import { SvgIds } from '@/components/icons/Icon';
import { SheetFlatList } from '@/components/sheets/sheetViews';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { AppTheme, BORDER_RADIUS, colors, spacing } from '@/components/theme';
import { surface } from '@/components/theme/surface';
import { lazyLoadModule } from '@/domain/platform/modules';
import { t } from '@/i18n';
import { type Category, charFromEmojiObject, drawableEmoji, type Emoji, filterEmoji } from './emoji';
import { EmojiText } from './EmojiText';
import { addRecentEmoji, loadRecentEmoji } from './recentEmoji';

interface EmojiSelectorProps {
  columns: number;
  selectedCategory?: Category;
  searchQuery: string;
  onEmojiSelected: (emoji: string) => void;
}

/** The grid. Its data is fetched when it is first shown. */
export function EmojiSelector({ columns, selectedCategory, searchQuery, onEmojiSelected }: EmojiSelectorProps) {
  const { layout, handleLayout } = useLayoutSize();
  const [all, setAll] = useState<Emoji[]>();
  const [history, setHistory] = useState<Emoji[]>([]);
  useEffect(() => {
    void loadEmoji().then(setAll);
    void loadRecentEmoji().then(setHistory);
  }, []);
  const shown = useMemo(
    () => filterEmoji(all ?? [], history, selectedCategory, searchQuery),
    [all, history, selectedCategory, searchQuery],
  );

  const onSelected = useUpdatedRef(onEmojiSelected);
  const select = useCallback(
    (emoji: Emoji) => {
      void addRecentEmoji(emoji).then(setHistory);
      onSelected.current(charFromEmojiObject(emoji));
    },
    [onSelected],
  );

  const colSize = Math.floor((layout?.width ?? 0) / columns);
  return (
    <View onLayout={handleLayout} style={styles.frame}>
      {all && colSize > 0 ? (
        <SheetFlatList
          // Another choice begins at its top.
          key={`${columns} ${selectedCategory?.name}`}
          data={shown}
          numColumns={columns}
          keyExtractor={({ unified }: Emoji) => unified}
          renderItem={({ item }: { item: Emoji }) => <EmojiCell emoji={item} colSize={colSize} onPress={select} />}
          getItemLayout={(_rows: unknown, index: number) => ({ index, length: colSize, offset: colSize * index })}
          windowSize={5}
          keyboardShouldPersistTaps="always"
          showsVerticalScrollIndicator={false}
          contentContainerStyle={{ paddingBottom: colSize }}
          ListEmptyComponent={<EmptyText title={t('chatMessaging:no_emojis')} svgId={SvgIds.emoji} />}
        />
      ) : (
        <Spinner style={styles.spinner} />
      )}
    </View>
  );
}

const loadEmoji = (): Promise<Emoji[]> =>
  lazyLoadModule(() => import('@/assets/emoji.json')).then(
    (data) => drawableEmoji(data.default, Platform.OS === 'web' ? { OS: 'web' } : Platform),
    () => [],
  );

interface EmojiCellProps {
  emoji: Emoji;
  colSize: number;
  onPress: (emoji: Emoji) => void;
}

const EmojiCell = memo(function EmojiCell({ emoji, colSize, onPress }: EmojiCellProps) {
  return (
    <QuietSurface
      {...surface({ focus: 'inside' })}
      onPress={() => onPress(emoji)}
      hoverStyle={styles.hovered}
      style={[styles.cell, { width: colSize, height: colSize }]}
    >
      <EmojiText size={colSize - 14}>{charFromEmojiObject(emoji)}</EmojiText>
    </QuietSurface>
  );
});

const styles = StyleSheet.create({
  // A centre modal is as high as its content, which must not change with every letter of a search.
  frame: { marginHorizontal: spacing('sm'), ...(Platform.OS === 'web' ? { height: 360 } : { flex: 1 }) },
  spinner: { alignSelf: 'center', marginTop: spacing('xxl') },
  cell: { ...AppTheme.alignCenter, borderRadius: BORDER_RADIUS },
  hovered: { backgroundColor: colors.highlightFaded },
});
