import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { Checkbox } from '@/components/inputs/Checkbox';
import { RowSurface } from '@/components/surfaces/RowSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, iconSize, spacing } from '@/components/theme';
import type { ExportColumn } from '@/domain/records/exportSettings';
import { capitalize } from '@/domain/utils/format';
import { t } from '@/i18n';
import { COLUMN_TITLES } from './sections';

interface DropdownProps {
  columns: readonly ExportColumn[];
  isActive: (column: ExportColumn) => boolean;
  onPress: (column: ExportColumn) => void;
}

/** The columns of one section, folded away at first. */
export function IncludeOptionDropdown({ columns, isActive, onPress }: DropdownProps) {
  const [isOpen, setOpen] = useState(false);
  return (
    <View style={[AppTheme.instructionContainer, styles.box]}>
      <RowSurface aria-expanded={isOpen} onPress={() => setOpen(!isOpen)} style={styles.row}>
        <Text style={[AppTheme.altText, AppTheme.flex]}>{t('export:include_columns')}</Text>
        <Icon svgId={isOpen ? SvgIds.arrowUp : SvgIds.arrowDown} tint={colors.highlight} />
      </RowSurface>
      {isOpen &&
        columns.map((column) => (
          <IncludeOption
            key={column}
            title={titleOf(column)}
            active={isActive(column)}
            onPress={() => onPress(column)}
          />
        ))}
    </View>
  );
}

const IncludeOption = ({ title, active, onPress }: { title: string; active: boolean; onPress: () => void }) => (
  <RowSurface role="checkbox" aria-checked={active} onPress={onPress} style={[styles.row, AppTheme.borderLightTop]}>
    <Checkbox active={active} size={iconSize('sm')} />
    <Text style={[AppTheme.text, AppTheme.flex]}>{title}</Text>
  </RowSurface>
);

/** Their texts are written for other places, in lower case. */
const CAPITALIZED: readonly ExportColumn[] = ['wage', 'billableRate', 'billableCost', 'timeOffHours', 'timeOffPay'];

function titleOf(column: ExportColumn): string {
  const title = t(COLUMN_TITLES[column]);
  return CAPITALIZED.includes(column) ? capitalize(title) : title;
}

const styles = StyleSheet.create({
  box: { padding: 0, overflow: 'hidden' },
  row: { ...AppTheme.row, gap: spacing('md'), padding: spacing('md') },
});
