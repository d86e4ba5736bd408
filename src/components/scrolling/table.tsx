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

interface TableLook {
  /** Many columns in a narrow window: smaller texts stand closer, so that their words stay whole. */
  isTight?: boolean;
}

interface TableHeadersProps extends TableLook {
  headers: readonly TableHeader[];
}

/** The titles over the rows of a table, which the wide layout shows in place of a list. */
export const TableHeaders = ({ headers, isTight }: TableHeadersProps) => (
  <View style={[styles.row, isTight && styles.tight, styles.headers, AppTheme.borderLightBottom]}>
    {headers.map((header, index) => (
      <View key={index} style={columnStyle(header)}>
        <Text style={AppTheme.inputHeader}>{header.title}</Text>
      </View>
    ))}
  </View>
);

interface TableCellProps<Data> extends TableLook {
  /** The row's record. */
  data: Data;
  /** One for each column. */
  dataCells: readonly TableDataCell[];
  onPress?: (data: Data) => void;
  /** A control of its own. It lies over the row's end, where an empty column keeps room for it. */
  RightComponent?: ReactNode;
}

/** One row of a table. */
export function TableCell<Data>({ data, dataCells, onPress, RightComponent, isTight }: TableCellProps<Data>) {
  const [firstStyle, textStyle] = isTight
    ? [AppTheme.subtitleSmall, AppTheme.textSmall]
    : [AppTheme.subtitle, AppTheme.text];
  const rowStyle = [styles.row, isTight && styles.tight];
  const cells = dataCells.map((cell, index) => (
    <View key={index} style={columnStyle(cell)}>
      {'renderData' in cell ? (
        cell.renderData()
      ) : (
        <Text numberOfLines={isTight ? 5 : 3} style={index === 0 ? firstStyle : textStyle}>
          {cell.text}
        </Text>
      )}
    </View>
  ));
  return (
    <View style={[styles.frame, AppTheme.borderLightBottom]}>
      {onPress ? (
        <RowSurface onPress={() => onPress(data)} style={rowStyle}>
          {cells}
        </RowSurface>
      ) : (
        <View style={rowStyle}>{cells}</View>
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
  tight: { gap: spacing('sm'), paddingStart: spacing('sm') },
  headers: { minHeight: 40 },
  end: { position: 'absolute', end: HORIZONTAL_PADDING },
});
