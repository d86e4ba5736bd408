import { Platform, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { AppTheme, spacing } from '@/components/theme';
import { DateRangeModes, WorkDayTotalFilters } from '@/domain/constants';
import { t } from '@/i18n';

interface TotalsFilterButtonsProps {
  totalsFilter: WorkDayTotalFilters;
  setTotalsFilter: (filter: WorkDayTotalFilters) => void;
  /** Its button comes first; the range's unless given. */
  initialTotalsFilter?: WorkDayTotalFilters;
  dateRangeMode?: DateRangeModes;
  style?: StyleProp<ViewStyle>;
}

const { day, range } = WorkDayTotalFilters;

/** Switches totals between the day and its pay period or month. */
export function TotalsFilterButtons(props: TotalsFilterButtonsProps) {
  const { totalsFilter, setTotalsFilter, initialTotalsFilter, dateRangeMode, style } = props;
  const rangeLabel = t(dateRangeMode === DateRangeModes.monthly ? 'common:month' : 'common:pay_period');
  return (
    <View style={[styles.buttons, style]}>
      {(initialTotalsFilter === day ? [day, range] : [range, day]).map((filter) => (
        <ButtonSmall
          key={filter}
          {...{ [Platform.OS === 'web' ? 'aria-pressed' : 'aria-selected']: filter === totalsFilter }}
          label={filter === day ? t('common:today') : rangeLabel}
          lightStyle={filter !== totalsFilter}
          onPress={() => setTotalsFilter(filter)}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({ buttons: { ...AppTheme.row, gap: spacing('sm') } });
