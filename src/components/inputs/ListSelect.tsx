import { type ReactNode, useMemo } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { t } from '@/i18n';
import { LoadingPlaceholder } from '../feedback/LoadingPlaceholder';
import { Checkbox, RadioButton } from './Checkbox';
import { RowSurface } from '../surfaces/RowSurface';
import { isAllSelected, type SelectionMap, toggleAll, toggleKey } from './selectionMap';
import { Text } from '../text/Text';
import { AppTheme, colors, iconSize, spacing } from '../theme';

interface ListSelectItemProps {
  title?: string;
  /** Draws the row's content in place of the title. */
  renderInner?: () => ReactNode;
  enabled?: boolean;
  /** The row is one of several of which one applies. */
  exclusive?: boolean;
  /** Nobody knows yet whether it is enabled. */
  isLoading?: boolean;
  /** What it shows is still being saved. It can be pressed meanwhile. */
  isSaving?: boolean;
  onPress?: () => void;
  onLongPress?: () => void;
  /** No line under the row. */
  lastItem?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** A row that ends in a checkbox or a radio button. */
export function ListSelectItem(props: ListSelectItemProps) {
  const { title, renderInner, enabled = false, exclusive, isLoading, isSaving, onPress, onLongPress } = props;
  const { lastItem = false, style } = props;
  const Mark = exclusive ? RadioButton : Checkbox;
  return (
    <RowSurface
      role={exclusive ? 'radio' : 'checkbox'}
      aria-checked={isLoading ? 'mixed' : enabled}
      aria-busy={isLoading || isSaving}
      disabled={isLoading}
      onPress={onPress}
      onLongPress={onLongPress}
      style={[AppTheme.listItem, styles.row, !lastItem && AppTheme.borderLightBottom, style]}
    >
      <View style={AppTheme.flex}>{renderInner ? renderInner() : <Text>{title}</Text>}</View>
      <LoadingPlaceholder loading={isLoading} width={iconSize('md')} height={iconSize('md')}>
        <Mark active={enabled} />
      </LoadingPlaceholder>
    </RowSurface>
  );
}

interface ListSelectProps {
  data: SelectionMap;
  renderInner: (entry: { item: string; index: number }) => ReactNode;
  /** Receives the whole new selection, and the pressed key unless all were pressed. */
  onSelect: (selection: SelectionMap, key?: string) => void;
  multiSelect?: boolean;
  headerTitle?: string;
  disableSelectAll?: boolean;
}

export function ListSelect(props: ListSelectProps) {
  const { data, renderInner, onSelect, multiSelect = false, headerTitle, disableSelectAll = false } = props;
  const keys = useMemo(() => Object.keys(data), [data]);
  const allSelected = useMemo(() => isAllSelected(data), [data]);
  return (
    <View role={multiSelect ? undefined : 'radiogroup'} style={styles.list}>
      {!disableSelectAll && (
        <ListSelectItem
          enabled={allSelected}
          onPress={() => onSelect(toggleAll(data))}
          renderInner={() => (
            <View style={AppTheme.rowBetween}>
              <Text style={AppTheme.titleMedium}>{headerTitle}</Text>
              <Text style={AppTheme.textMeta}>{t('common:all')}</Text>
            </View>
          )}
        />
      )}
      {keys.map((key, index) => (
        <ListSelectItem
          key={key}
          enabled={data[key]}
          exclusive={!multiSelect}
          onPress={() => onSelect(toggleKey(data, key, multiSelect), key)}
          lastItem={index === keys.length - 1}
          renderInner={() => renderInner({ item: key, index })}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  list: { backgroundColor: colors.white },
  row: { gap: spacing('md') },
});
