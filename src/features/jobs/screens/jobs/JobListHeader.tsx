import { StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { SearchBar } from '@/components/inputs/SearchBar';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { t, type TextKey } from '@/i18n';
import { NAME_COLUMN_WIDTH } from '../../list/JobListItem';
import type { JobFilters } from './jobFilters';

interface JobListHeaderProps {
  filters: JobFilters;
  onChange: (change: Partial<JobFilters>) => void;
  hasArchived: boolean;
}

const ORDERS = [
  ['name', 'common:name'],
  ['date', 'common:date'],
] as const;
const VIEWS = [
  ['active', 'job:active'],
  ['archived', 'job:archived'],
] as const;

export function JobListHeader({ filters, onChange, hasArchived }: JobListHeaderProps) {
  const { webLayout } = useDimensions();
  return (
    <View style={[AppTheme.section, AppTheme.borderLightBottom, styles.header, webLayout && styles.wide]}>
      <SearchBar
        t={t}
        value={filters.search}
        onChangeText={(search) => onChange({ search })}
        style={webLayout && styles.search}
      />
      <Choice
        label={t('common:order_by')}
        options={ORDERS}
        chosen={filters.orderBy}
        onChoose={(orderBy) => onChange({ orderBy })}
      />
      {hasArchived && (
        <Choice
          label={t('common:filter_by')}
          options={VIEWS}
          chosen={filters.view}
          onChoose={(view) => onChange({ view })}
        />
      )}
    </View>
  );
}

interface ChoiceProps<Value> {
  label: string;
  options: readonly (readonly [Value, TextKey])[];
  chosen: Value;
  onChoose: (value: Value) => void;
}

function Choice<Value extends string>({ label, options, chosen, onChoose }: ChoiceProps<Value>) {
  return (
    <View role="group" accessibilityLabel={label} style={[AppTheme.row, styles.choice]}>
      <Text style={[AppTheme.textSmallMeta, styles.label]}>{label}</Text>
      {options.map(([value, text]) => (
        <ButtonSmall
          key={value}
          label={t(text)}
          lightStyle={value !== chosen}
          aria-pressed={value === chosen}
          onPress={() => onChoose(value)}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  header: { rowGap: spacing('md'), columnGap: spacing('xl'), backgroundColor: colors.white },
  wide: { ...AppTheme.row, flexWrap: 'wrap' },
  search: { width: NAME_COLUMN_WIDTH },
  choice: { flexWrap: 'wrap', gap: spacing('sm') },
  label: { minWidth: 56 },
});
