import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, HORIZONTAL_PADDING, spacing } from '@/components/theme';
import { localizedMoment } from '@/domain/dates/localizedDates';

/** The date of a message, when the one before it is of an earlier day. */
export const DaySeparator = memo(function DaySeparator({ time, previous }: { time?: number; previous: number }) {
  const day = localizedMoment(time);
  if (time === undefined || !day.isAfter(localizedMoment(previous), 'day')) return null;
  return (
    <View style={styles.row}>
      <View style={styles.line} />
      <Text style={AppTheme.textSmallMeta}>{day.format('LL')}</Text>
      <View style={styles.line} />
    </View>
  );
});

const styles = StyleSheet.create({
  row: { ...AppTheme.row, gap: spacing('md'), paddingHorizontal: HORIZONTAL_PADDING, paddingVertical: spacing('md') },
  line: { flex: 1, height: 1, backgroundColor: colors.borderLight },
});
