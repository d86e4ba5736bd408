import { memo } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { LoadingPlaceholder } from '@/components/feedback/LoadingPlaceholder';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { EmployeeDisplay } from '@/components/people/EmployeeDisplay';
import { AppPressable } from '@/components/surfaces/AppPressable';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, HORIZONTAL_PADDING, spacing } from '@/components/theme';
import type { EmployeesById } from '@/domain/company/people';
import { formatTime } from '@/domain/dates/localizedDates';
import type { Job } from '@/domain/records/job';
import type { Schedule } from '@/domain/records/schedule';
import { t } from '@/i18n';
import { emptyArray } from '@/store/selectors/memoKeys';
import { ScheduleRange } from '../sections/ScheduleRange';
import { ScheduleTime } from '../sections/ScheduleTime';

interface ScheduleItemProps {
  schedule: Schedule;
  job?: Job;
  userCache: EmployeesById;
  lastItem?: boolean;
  hideJob?: boolean;
  onPress?: (schedule: Schedule) => void;
  onInstructionsPress?: (schedule: Schedule) => void;
  onJobPress?: (job: Job) => void;
}

/** One shift of a day: when, who, and what there is to know about it. */
export const ScheduleItem = memo(function ScheduleItem(props: ScheduleItemProps) {
  const { schedule, job, userCache, lastItem, hideJob, onPress, onInstructionsPress, onJobPress } = props;
  const hasTasks = Boolean(schedule.instructions?.length || schedule.showJobNotes);
  const shownJob = !hideJob && onJobPress ? job : undefined;
  const hasButtons = hasTasks || Boolean(shownJob);
  const open = () => onPress?.(schedule);
  return (
    <AppPressable
      accessibilityLabel={`${t('common:schedule')} ${formatShift(schedule)}`}
      longPressDelay={350}
      onPress={open}
      onLongPress={open}
      style={[styles.item, lastItem && Platform.OS !== 'web' && AppTheme.borderLightBottom]}
    >
      <ScheduleRange schedule={schedule} style={styles.range} />
      <View style={AppTheme.rowBetween}>
        <ScheduleTime size="small" date={schedule.startTime} />
        {!!schedule.endTime && <ScheduleTime size="small" date={schedule.endTime} />}
      </View>
      <View style={styles.line} />
      <View style={styles.people}>
        <EmployeeDisplay ids={schedule.employeeIds ?? emptyArray} userCache={userCache} {...avatars} />
        <Icon svgId={SvgIds.moreDots} size={22} tint={colors.empty} />
      </View>
      {hasButtons && (
        <View style={styles.buttons}>
          {hasTasks && (
            <ButtonSmall
              lightStyle
              svgId={SvgIds.note}
              label={t('common:tasks')}
              onPress={() => onInstructionsPress?.(schedule)}
            />
          )}
          {shownJob && (
            <ButtonSmall
              lightStyle
              svgId={SvgIds.job}
              label={shownJob.name}
              labelProps={oneLine}
              onPress={() => onJobPress?.(shownJob)}
              style={styles.shrinks}
            />
          )}
        </View>
      )}
      {!!schedule.address && (
        <View style={[styles.address, hasButtons && styles.underButtons]}>
          <Icon svgId={SvgIds.location} size={17} tint={colors.red} />
          <Text style={[AppTheme.textSmall, styles.shrinks]}>{schedule.address}</Text>
        </View>
      )}
    </AppPressable>
  );
});

/** Stands in for a row until its day has loaded. */
export const ScheduleItemPlaceholder = () => (
  <View style={styles.item}>
    <View style={AppTheme.rowBetween}>
      <LoadingPlaceholder loading width={72} height={28} />
      <LoadingPlaceholder loading width={72} height={28} />
    </View>
    <View style={[styles.line, AppTheme.lightGreyContainer]} />
    <LoadingPlaceholder loading width={96} height={32} />
  </View>
);

export const formatShift = ({ startTime, endTime }: Schedule): string =>
  [startTime, endTime]
    .filter(Boolean)
    .map((time) => formatTime(time))
    .join(' - ');

/** Room for four and the count of the rest. */
const avatars = { size: 28, width: 157.77777777777777, maxEmployees: 5 };
const oneLine = { numberOfLines: 1 };

const styles = StyleSheet.create({
  item: { paddingHorizontal: HORIZONTAL_PADDING, paddingVertical: spacing('md'), backgroundColor: colors.white },
  range: { marginBottom: spacing('sm') },
  line: {
    height: 4,
    borderRadius: 2,
    marginTop: spacing('xs'),
    marginBottom: spacing('md'),
    backgroundColor: colors.highlight,
  },
  people: { ...AppTheme.row, minHeight: 32 },
  buttons: { ...AppTheme.row, gap: spacing('sm'), marginTop: spacing('md') },
  shrinks: { flexShrink: 1 },
  address: {
    ...AppTheme.smallGreyButton,
    alignSelf: 'flex-start',
    gap: spacing('xs'),
    marginTop: spacing('md'),
    borderRadius: 16,
    backgroundColor: colors.bg,
  },
  underButtons: { marginTop: spacing('sm') },
});
