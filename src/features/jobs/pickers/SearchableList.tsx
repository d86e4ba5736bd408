import { type ReactElement, useEffect, useMemo, useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { EmptyText } from '@/components/feedback/emptyStates';
import { SvgIds } from '@/components/icons/Icon';
import { SearchBar } from '@/components/inputs/SearchBar';
import { PickerSelectedItem } from '@/components/pickers/PickerSelectedItem';
import { SheetFlatList, SheetTextInput } from '@/components/sheets/sheetViews';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, HORIZONTAL_PADDING, spacing } from '@/components/theme';
import { t } from '@/i18n';

interface Named {
  id: string;
  /** A damaged record may lack it. */
  name?: string;
}

interface SearchableListProps<Item extends Named> {
  items: readonly Item[];
  recent: readonly Item[];
  recentTitle: string;
  /** The name of the current choice; its chip clears it. */
  selectedLabel?: string;
  onClear: () => void;
  renderRow: (item: Item) => ReactElement;
  empty: ReactElement;
}

/** The body of the job picker and of the client picker. */
export function SearchableList<Item extends Named>(props: SearchableListProps<Item>) {
  const { items, recent, selectedLabel, renderRow } = props;
  const [search, setSearch] = useState('');
  const [isSearching, setFocused] = useDelayedFlag();
  const [fullHeight, setFullHeight] = useState<number>();
  const matches = useMemo(() => {
    const text = search.toLowerCase();
    return text ? items.filter(({ name = '' }) => name.toLowerCase().includes(text)) : items;
  }, [items, search]);

  const isNarrowed = isSearching || search !== '';
  const recentSection = !isSearching && recent.length > 0 && items.length > MAX_ITEMS_WITHOUT_RECENT && (
    <View style={styles.recent}>
      <Text role="heading" style={[AppTheme.inputHeader, styles.inset]}>
        {props.recentTitle}
      </Text>
      {recent.map(renderRow)}
    </View>
  );
  return (
    <View
      onLayout={({ nativeEvent }) => !isNarrowed && setFullHeight(nativeEvent.layout.height)}
      // A centred dialog that shrank with every letter would move its search field.
      style={isWeb ? [styles.shrinking, isNarrowed && { height: fullHeight }] : AppTheme.flex}
    >
      <View style={styles.head}>
        <SearchBar
          t={t}
          value={search}
          onChangeText={setSearch}
          onFocus={() => setFocused(true)}
          onBlur={() => setFocused(false)}
          TextInputComponent={SheetTextInput}
        />
        {selectedLabel !== undefined && !isSearching && (
          <PickerSelectedItem t={t} label={selectedLabel} onPress={props.onClear} />
        )}
      </View>
      <View {...keepsFocus} style={styles.list}>
        <SheetFlatList
          data={matches}
          keyExtractor={({ id }: Item) => id}
          renderItem={({ item }: { item: Item }) => renderRow(item)}
          ListHeaderComponent={recentSection || null}
          ListEmptyComponent={
            items.length > 0 ? <EmptyText svgId={SvgIds.search} title={t('common:no_results')} /> : props.empty
          }
          keyboardShouldPersistTaps="handled"
          initialNumToRender={12}
          windowSize={5}
        />
      </View>
    </View>
  );
}

const isWeb = Platform.OS === 'web';
const MAX_ITEMS_WITHOUT_RECENT = 6;
const FOCUS_DELAY = 100;

/** Else a slow click ends the search, and the recent picks push its row away from under the pointer. */
const keepsFocus: object = isWeb ? { onMouseDown: (event: Event) => event.preventDefault() } : {};

function useDelayedFlag() {
  const [flag, setFlag] = useState(false);
  const [delayed, setDelayed] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setDelayed(flag), FOCUS_DELAY);
    return () => clearTimeout(timer);
  }, [flag]);
  return [delayed, setFlag] as const;
}

const styles = StyleSheet.create({
  shrinking: { flexShrink: 1 },
  list: isWeb ? { flexGrow: 1, flexShrink: 1 } : AppTheme.flex,
  head: { gap: spacing('md'), paddingHorizontal: HORIZONTAL_PADDING, paddingVertical: spacing('md') },
  inset: { paddingHorizontal: HORIZONTAL_PADDING, paddingVertical: spacing('xs') },
  recent: { borderBottomWidth: spacing('sm'), borderBottomColor: colors.lightGrey },
});
