import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useToday } from '@/components/hooks/clock';
import { Avatar } from '@/components/people/Avatar';
import { Text } from '@/components/text/Text';
import { AppTheme, avatarSize, colors, spacing } from '@/components/theme';
import { weekdayOf } from '@/domain/dates/dates';
import { localizedMoment } from '@/domain/dates/localizedDates';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import { deepEqual } from '@/domain/utils/collections';
import { useAppSelector } from '@/store/hooks';
import { getUser } from '@/store/selectors';
import { RequestDayView } from './RequestDayView';
import { DAY_WIDTH, type TimelineRow } from './rows';

export const ROW_HEIGHT = avatarSize('md') + 2 * spacing('md');
export const LABELS_HEIGHT = 25 + spacing('sm');
export const AVATARS_WIDTH = avatarSize('md') + spacing('lg');

export const DayLabels = memo(function DayLabels({ days }: { days: readonly string[] }) {
  const today = useToday();
  return (
    <View style={styles.labels}>
      {days.map((day) => (
        <View key={day} style={styles.labelCell}>
          <Text numberOfLines={1} style={[AppTheme.textSmallMeta, day === today && styles.today]}>
            {localizedMoment(day).format('Do')}
          </Text>
        </View>
      ))}
    </View>
  );
});

export const AvatarBlock = memo(function AvatarBlock({ userId }: { userId: string }) {
  const user = useAppSelector((state) => getUser(state, { userId }));
  return (
    <View style={styles.avatarBlock}>
      <Avatar user={user} size={avatarSize('md')} />
    </View>
  );
});

interface BarsProps {
  days: readonly string[];
  rows: readonly TimelineRow[];
  onRequestPress: (request: TimeOffRequest) => void;
}

/** The days are columns behind all rows: a cell for each would be thousands of views in a large company. */
export function Bars({ days, rows, onRequestPress }: BarsProps) {
  return (
    <View style={{ width: days.length * DAY_WIDTH }}>
      <View style={[StyleSheet.absoluteFill, styles.columns]}>
        {days.map((day) => (
          <View key={day} style={[styles.column, isWeekend(day) && styles.weekend]} />
        ))}
      </View>
      {rows.map((row) => (
        <Row key={row.userId} row={row} onRequestPress={onRequestPress} />
      ))}
    </View>
  );
}

const Row = memo(function Row({ row, onRequestPress }: Pick<BarsProps, 'onRequestPress'> & { row: TimelineRow }) {
  const name = useAppSelector((state) => getUser(state, { userId: row.userId })?.name);
  return (
    <View style={styles.row}>
      {row.requests.map((segment) => (
        <Bar key={segment.request.id + segment.offset} {...segment} name={name} onPress={onRequestPress} />
      ))}
    </View>
  );
});

/** A month arrives in several parts, and each lays the rows out anew: only the bars that differ render again. */
const Bar = memo(RequestDayView, deepEqual);

const isWeekend = (day: string) => weekdayOf(day) % 6 === 0;

const styles = StyleSheet.create({
  labels: { ...AppTheme.borderLightBottom, flexDirection: 'row', height: LABELS_HEIGHT },
  labelCell: { ...AppTheme.alignCenter, width: DAY_WIDTH },
  today: {
    ...AppTheme.titleSmallWhite,
    overflow: 'hidden',
    paddingHorizontal: spacing('sm'),
    paddingVertical: spacing('xxs'),
    borderRadius: 11,
    backgroundColor: colors.darkGrey,
  },
  avatarBlock: {
    ...AppTheme.alignCenter,
    ...AppTheme.borderLightBottom,
    ...AppTheme.borderLightRight,
    height: ROW_HEIGHT,
    backgroundColor: colors.white,
  },
  columns: { flexDirection: 'row' },
  column: { width: DAY_WIDTH, borderEndWidth: 1, borderEndColor: colors.lightGrey },
  weekend: { backgroundColor: colors.bg },
  row: { ...AppTheme.borderLightBottom, height: ROW_HEIGHT },
});
