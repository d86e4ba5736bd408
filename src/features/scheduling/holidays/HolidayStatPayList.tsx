import { StyleSheet, View } from 'react-native';
import { Avatar } from '@/components/people/Avatar';
import { RowSurface } from '@/components/surfaces/RowSurface';
import { CurrencyText } from '@/components/text/CurrencyText';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import type { EmployeesById } from '@/domain/company/people';
import type { StatPayEntry } from '@/domain/records/holiday';
import { t } from '@/i18n';

interface HolidayStatPayListProps {
  statPayList: readonly StatPayEntry[];
  userCache: EmployeesById;
  onSelect: (employeeId: string) => void;
}

/** Who is paid for a holiday, and what. */
export function HolidayStatPayList({ statPayList, userCache, onSelect }: HolidayStatPayListProps) {
  const entries = statPayList.filter(({ employeeId }) => userCache[employeeId]);
  if (entries.length === 0) return null;
  return (
    <View>
      {entries.map(({ employeeId, hours, flatAmount }, index) => (
        <RowSurface
          key={employeeId}
          role="button"
          onPress={() => onSelect(employeeId)}
          style={[styles.row, index > 0 && AppTheme.borderLightTop]}
        >
          <View aria-hidden>
            <Avatar user={userCache[employeeId]} size={30} />
          </View>
          <Text numberOfLines={1} style={[AppTheme.subtitle, AppTheme.flex]}>
            {userCache[employeeId]?.name}
          </Text>
          {flatAmount ? (
            <Text style={AppTheme.textSmallMeta}>
              <CurrencyText value={flatAmount} style={AppTheme.subtitleSmall} /> {t('holiday:stat_pay_flat_amount')}
            </Text>
          ) : (
            <Text style={AppTheme.textSmallMeta}>{t('holiday:stat_pay_hours', { hours: hours ?? '0' })}</Text>
          )}
        </RowSurface>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({ row: { ...AppTheme.row, gap: spacing('sm'), minHeight: 48 } });
