import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppPressable } from '../surfaces/AppPressable';
import { Text } from '../text/Text';
import { AppTheme, spacing } from '../theme';

interface Column {
  maxWidth?: number;
}

interface TableHeader extends Column {
  title: string;
}

/** A cell's text, or what draws it. */
export type TableDataCell = Column & ({ text?: string } | { renderData: () => ReactNode });

/** The titles over the rows of a table, which the wide layout shows in place of a list. */
export const TableHeaders = ({ headers }: { headers: readonly TableHeader[] }) => (
  <View style={[styles.row, AppTheme.borderLightBottom]}>
    {headers.map(({ title, maxWidth }, index) => (
      <View key={index} style={[styles.cell, { maxWidth }]}>
        <Text style={AppTheme.subtitleSmall}>{title}</Text>
      </View>
    ))}
  </View>
);

interface TableCellProps<Data> {
  /** The row's record. */
  data: Data;
  /** One for each column. */
  dataCells: readonly TableDataCell[];
  onPress?: (data: Data) => void;
  /** After the last cell. */
  RightComponent?: ReactNode;
}

/** One row of a table. */
export function TableCell<Data>({ data, dataCells, onPress, RightComponent }: TableCellProps<Data>) {
  const cells = (
    <>
      {dataCells.map((cell, index) => (
        <View key={index} style={[styles.cell, { maxWidth: cell.maxWidth }]}>
          {'renderData' in cell ? (
            cell.renderData()
          ) : (
            <Text numberOfLines={1} style={index === 0 ? AppTheme.subtitle : AppTheme.text}>
              {cell.text}
            </Text>
          )}
        </View>
      ))}
      {RightComponent}
    </>
  );
  const style = [styles.row, styles.dataRow, AppTheme.borderLightBottom];
  if (!onPress) return <View style={style}>{cells}</View>;
  return (
    <AppPressable onPress={() => onPress(data)} style={style}>
      {cells}
    </AppPressable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', marginHorizontal: spacing('lg'), paddingVertical: spacing('sm') },
  dataRow: { minHeight: 40 },
  cell: { flex: 1, justifyContent: 'center', paddingEnd: spacing('md') },
});
