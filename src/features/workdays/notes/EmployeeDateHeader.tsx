import { StyleSheet, View } from 'react-native';
import { Avatar } from '@/components/people/Avatar';
import { Text } from '@/components/text/Text';
import { AppTheme, avatarSize, spacing } from '@/components/theme';
import { localizedMoment } from '@/domain/dates/localizedDates';
import type { Employee } from '@/domain/records/people';

interface EmployeeDateHeaderProps {
  employee?: Employee | null;
  date?: string | null;
}

/** Whose day a sheet is about. */
export function EmployeeDateHeader({ employee, date }: EmployeeDateHeaderProps) {
  if (!employee || !date) return null;
  const day = localizedMoment(date);
  return (
    <View style={[AppTheme.row, styles.row]}>
      <View style={AppTheme.alignCenter}>
        <Text style={AppTheme.titleExtraLarge}>{day.format('DD')}</Text>
        <Text style={AppTheme.textSmallMeta}>{day.format('MMM')}</Text>
      </View>
      <Avatar user={employee} size={avatarSize('md')} />
      <Text numberOfLines={1} style={[AppTheme.textLarge, styles.name]}>
        {employee.name}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({ row: { gap: spacing('md') }, name: { flexShrink: 1 } });
