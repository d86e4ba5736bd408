import { memo } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { useModalState } from '@/components/hooks/hooks';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { iconLabel } from '@/components/icons/iconLabels';
import { PressSurface } from '@/components/surfaces/PressSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, HORIZONTAL_PADDING, spacing, WORK_DAY_HEADER_ELEMENTS } from '@/components/theme';
import { CALENDAR_MIN_HEIGHT, ROW_HEIGHT, WEEK_DAY_HEIGHT } from '@/components/theme/calendarSizes';
import { surface } from '@/components/theme/surface';
import type { ListFilters } from '@/domain/company/companySwitches';
import type { DateKeys } from '@/domain/constants';
import { localizedMoment } from '@/domain/dates/localizedDates';
import type { Holiday } from '@/domain/records/holiday';
import { PrevNextDay } from '@/features/calendar/views';
import { ManageHolidayModal } from '@/features/scheduling/views';
import { useAppSelector } from '@/store/hooks';
import { getFeatures, isAdmin, singleDatePaid } from '@/store/selectors';
import { ListFilter } from '../planner/ListFilter';
import { MAX_TOTALS_WIDTH } from '../planner/WorkDayLandscapeList';
import { DateOptionsModal } from './DateOptionsModal';

interface WorkDayHeaderProps {
  currentDate: string;
  dateKey: DateKeys;
  holiday?: Holiday | null;
  paid?: boolean;
  /** It takes the height of the closed calendar: the holiday stands over the day, in line with the weekdays. */
  isBesideWeek?: boolean;
  /** The list filter stands inside the header. */
  withFilter?: boolean;
  activeListFilter?: ListFilters;
  handleFilterSelect?: (filter: ListFilters) => void;
  onViewScheduleSummary?: () => void;
  userId?: string;
  jobId?: string;
}

/** The day that a planner shows, with its holiday and its options. */
export const WorkDayHeader = memo(function WorkDayHeader(props: WorkDayHeaderProps) {
  const { currentDate, holiday, isBesideWeek, activeListFilter, handleFilterSelect } = props;
  const admin = useAppSelector(isAdmin);
  const scheduling = useAppSelector((state) => Boolean(getFeatures(state).scheduling));
  const [showsOptions, toggleOptions] = useModalState();
  const [editsHoliday, toggleHoliday] = useModalState();
  const hasOptions = admin || scheduling;
  const endWidth = DOTS_SIZE + (props.paid === undefined ? 0 : PAID_WIDTH);
  const day = localizedMoment(currentDate);
  return (
    <View style={[styles.header, isBesideWeek && styles.besideWeek]}>
      {/* Behind the content, since a button may not hold the arrows and the filter. */}
      {hasOptions && (
        <PressSurface
          {...surface({ focus: 'inside' })}
          accessibilityLabel={`${day.format('LL')}, ${iconLabel(SvgIds.verticalDots)}`}
          hoverStyle={null}
          onPress={toggleOptions(true)}
          style={StyleSheet.absoluteFill}
        />
      )}
      <View pointerEvents="box-none" style={[AppTheme.row, styles.main, isBesideWeek && styles.mainBesideWeek]}>
        {Platform.OS === 'web' && <PrevNextDay dateKey={props.dateKey} />}
        <View
          pointerEvents="none"
          style={[styles.day, props.withFilter && styles.dayBeforeFilter, isBesideWeek && AppTheme.flexGrow]}
        >
          <Text role="heading" allowFontScaling={false} numberOfLines={1} style={AppTheme.titleJumbo}>
            {day.format('D')}
            <Text allowFontScaling={false} style={styles.weekday}>{` ${day.format('dddd')}`}</Text>
          </Text>
        </View>
        {props.withFilter && activeListFilter && handleFilterSelect && (
          <ListFilter
            selectedFilter={activeListFilter}
            onFilterSelected={handleFilterSelect}
            formattedDate={currentDate}
            jobId={props.jobId}
            userId={props.userId}
            // Beside the week it begins where the card of the totals does.
            style={[styles.filter, isBesideWeek && { width: MAX_TOTALS_WIDTH - endWidth }]}
          />
        )}
        <View
          pointerEvents="none"
          style={[AppTheme.row, styles.end, isBesideWeek ? { width: endWidth } : AppTheme.flexGrow]}
        >
          {props.paid && <Text style={styles.paid}>Paid</Text>}
          {hasOptions && <Icon svgId={SvgIds.verticalDots} size={DOTS_SIZE} tint={colors.empty} />}
        </View>
      </View>
      {holiday && (
        <View pointerEvents="none" style={[styles.holiday, isBesideWeek && styles.holidayOverDay]}>
          <View style={styles.dot} />
          <Text numberOfLines={1} style={[AppTheme.subtitleSmall, AppTheme.flex]}>
            {holiday.title || 'Holiday'}
          </Text>
        </View>
      )}
      <DateOptionsModal
        visible={showsOptions}
        onRequestClose={toggleOptions(false)}
        isAdmin={admin}
        shedulingActive={scheduling}
        holiday={holiday}
        onHolidayPress={toggleHoliday(true)}
        onScheduleSummaryPress={props.onViewScheduleSummary}
      />
      {admin && (
        <ManageHolidayModal
          visible={editsHoliday}
          date={currentDate}
          onRequestClose={toggleHoliday(false)}
          onHolidayCreated={toggleHoliday(false)}
          onHolidayDeleted={toggleHoliday(false)}
        />
      )}
    </View>
  );
});

/** The header of one person's day, which also says whether it is paid. */
export function ConnectedWorkDayHeader(props: Omit<WorkDayHeaderProps, 'paid'>) {
  const { currentDate, userId } = props;
  const paid = useAppSelector((state) => singleDatePaid(state, { currentDate, userId }));
  return <WorkDayHeader {...props} paid={paid} />;
}

const DOT_SIZE = 12;
const DOTS_SIZE = 22;
/** With the space after it. */
const PAID_WIDTH = 58;

const styles = StyleSheet.create({
  header: { backgroundColor: colors.white },
  besideWeek: { flexDirection: 'column-reverse', height: CALENDAR_MIN_HEIGHT },
  main: { height: WORK_DAY_HEADER_ELEMENTS.main, gap: spacing('sm'), paddingHorizontal: HORIZONTAL_PADDING },
  mainBesideWeek: { height: ROW_HEIGHT },
  day: { flexShrink: 1 },
  // The filter stays where it is from one weekday to the next.
  dayBeforeFilter: { minWidth: 160, flexShrink: 0 },
  weekday: { ...AppTheme.textExtraLarge, letterSpacing: 0 },
  filter: { width: 460, flexShrink: 1, height: WORK_DAY_HEADER_ELEMENTS.main, paddingHorizontal: 0 },
  end: { justifyContent: 'flex-end', gap: spacing('sm') },
  paid: {
    ...AppTheme.titleSmallWhite,
    paddingHorizontal: spacing('md'),
    paddingVertical: spacing('xs'),
    borderRadius: spacing('lg'),
    overflow: 'hidden',
    backgroundColor: colors.green,
  },
  holiday: {
    ...AppTheme.row,
    height: WORK_DAY_HEADER_ELEMENTS.holiday,
    paddingBottom: spacing('xs'),
    gap: spacing('sm'),
    paddingHorizontal: HORIZONTAL_PADDING,
  },
  holidayOverDay: { height: WEEK_DAY_HEIGHT, paddingBottom: 0 },
  dot: { width: DOT_SIZE, height: DOT_SIZE, borderRadius: DOT_SIZE / 2, backgroundColor: colors.timeOffColor },
});
