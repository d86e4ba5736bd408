import type { ReactNode } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { RowSurface } from '../surfaces/RowSurface';
import { Text } from '../text/Text';
import { AppTheme, HORIZONTAL_PADDING, spacing } from '../theme';

interface Column {
  /** Its share of the width; 1 unless given. */
  flex?: number;
  minWidth?: number;
  maxWidth?: number;
  /** For amounts. */
  alignEnd?: boolean;
}

interface TableHeader extends Column {
  title: string;
}

/** A cell's text, or what draws it. */
export type TableDataCell = Column & ({ text?: string } | { renderData: () => ReactNode });

/** The titles over the rows of a table, which the wide layout shows in place of a list. */
export const TableHeaders = ({ headers }: { headers: readonly TableHeader[] }) => (
  <View style={[styles.row, styles.headers, AppTheme.borderLightBottom]}>
    {headers.map((header, index) => (
      <View key={index} style={columnStyle(header)}>
        <Text style={AppTheme.inputHeader}>{header.title}</Text>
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
  /** A control of its own. It lies over the row's end, where an empty column keeps room for it. */
  RightComponent?: ReactNode;
}

/** One row of a table. */
export function TableCell<Data>({ data, dataCells, onPress, RightComponent }: TableCellProps<Data>) {
  const cells = dataCells.map((cell, index) => (
    <View key={index} style={columnStyle(cell)}>
      {'renderData' in cell ? (
        cell.renderData()
      ) : (
        <Text numberOfLines={3} style={index === 0 ? AppTheme.subtitle : AppTheme.text}>
          {cell.text}
        </Text>
      )}
    </View>
  ));
  return (
    <View style={[styles.frame, AppTheme.borderLightBottom]}>
      {onPress ? (
        <RowSurface onPress={() => onPress(data)} style={styles.row}>
          {cells}
        </RowSurface>
      ) : (
        <View style={styles.row}>{cells}</View>
      )}
      {RightComponent && <View style={styles.end}>{RightComponent}</View>}
    </View>
  );
}

function columnStyle({ flex = 1, minWidth, maxWidth, alignEnd }: Column): ViewStyle {
  return { flex, minWidth, maxWidth, alignItems: alignEnd ? 'flex-end' : 'stretch' };
}

const styles = StyleSheet.create({
  frame: { justifyContent: 'center' },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing('lg'),
    minHeight: 52,
    paddingHorizontal: HORIZONTAL_PADDING,
    paddingVertical: spacing('sm'),
  },
  headers: { minHeight: 40 },
  end: { position: 'absolute', end: HORIZONTAL_PADDING },
});
