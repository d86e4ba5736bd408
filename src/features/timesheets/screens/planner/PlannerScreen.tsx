import { type ReactNode, useCallback, useRef } from 'react';
import { Platform, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { ModalHandle } from '@/components/dialogs/useModalRef';
import { Drawer, type RenderDrawerContent } from '@/components/drawer/Drawer';
import { DrawerButton } from '@/components/drawer/DrawerButton';
import { clipped } from '@/components/scrolling/pager';
import { AppTheme, colors, getHeaderHeight, getWorkDayHeaderHeight, spacing, TAB_BAR_HEIGHT } from '@/components/theme';
import { CALENDAR_MIN_HEIGHT, DATE_SELECT_HEADER_HEIGHT, WEEK_WIDTH } from '@/components/theme/calendarSizes';
import { useDimensions } from '@/components/theme/useDimensions';
import { ListFilters } from '@/domain/company/companySwitches';
import { DateKeys } from '@/domain/constants';
import {
  BelowCalendar,
  Calendar,
  CalendarFrame,
  CalendarProvider,
  CalendarTranslateContainer,
} from '@/features/calendar/views';
import { CompanyOnboardingChecklist } from '@/features/company-settings/views';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getSelectedRoleId, holidayForDateKey } from '@/store/selectors';
import { ROLE_HEADER_HEIGHT, RoleHeader } from '../../dayHeader/RoleHeader';
import { ConnectedWorkDayHeader, WorkDayHeader } from '../../dayHeader/WorkDayHeader';
import { FILTER_HEIGHT, hasBothLists, ListFilter, showInlineFilter } from '../../planner/ListFilter';
import { PlannerLoadingBar } from '../../planner/PlannerLoadingBar';
import { WorkDayLandscapeList } from '../../planner/WorkDayLandscapeList';
import { PlannerEditors } from './PlannerEditors';
import { PlannerSchedules } from './PlannerSchedules';
import type { Planner } from './usePlanner';

interface PlannerScreenProps {
  planner: Planner;
  /** Whose planner it is; with neither, the company's. */
  userId?: string;
  jobId?: string;
  DrawerContent: RenderDrawerContent;
  /** A top bar over the calendar. Without one the calendar's own is the screen's. */
  renderHeader?: (drawerButton: ReactNode) => ReactNode;
  /** About the calendar's range: beside its dates where there is room for it, else a band over them. */
  renderRangeBar?: (isInline: boolean) => ReactNode;
  /** Of the band. */
  rangeBarHeight?: number;
  /** Must stay the same function, or the calendar renders again. */
  renderDateSummary?: () => ReactNode;
  /** The day's list in the wide layout, its pager in the narrow one. */
  renderWorkDays: (topOffset: number) => ReactNode;
  noSchedulesText: string;
  /** The floating buttons. */
  buttons: ReactNode;
  /** Sheets and loaders. */
  children?: ReactNode;
}

/** From this width on the day stands beside its week. */
const DAY_BESIDE_WIDTH = 1160;
/** From this width on what is told about the range fits beside its dates. */
const RANGE_BAR_INLINE_WIDTH = 800;

const LEAST_LIST = 150;

/** What the three planners share: the headers, the two lists under them, the drawer and the editors. */
export function PlannerScreen(props: PlannerScreenProps) {
  const { planner, userId, jobId, renderHeader, renderRangeBar, rangeBarHeight = 0 } = props;
  const { dateKey, currentDate, currentDateRange, filter, selectFilter, scrollTrans, editorsRef } = planner;
  const dispatch = useAppDispatch();
  const navigation = useAppNavigation();
  const insets = useSafeAreaInsets();
  const window = useWindowDimensions();
  const { webLayout, width } = useDimensions({ withDrawer: true });
  const holiday = useAppSelector((state) => holidayForDateKey(state, { dateKey }));
  const DayHeader = userId ? ConnectedWorkDayHeader : WorkDayHeader;
  const hasRole = useAppSelector((state) => !userId && getSelectedRoleId(state) !== null);
  const isFilterInline = showInlineFilter(webLayout);
  const hasFilterRow = useAppSelector(hasBothLists) && !isFilterInline;
  const isDayBeside = isFilterInline && width >= DAY_BESIDE_WIDTH;
  const weeksWidth = isDayBeside ? Math.min(0.36 * width, WEEK_WIDTH + 2 * spacing('sm')) : undefined;
  const isRangeBarInline = webLayout && width >= RANGE_BAR_INLINE_WIDTH;
  const barsHeight =
    insets.top +
    getHeaderHeight() +
    (renderHeader ? DATE_SELECT_HEADER_HEIGHT : 0) +
    (renderRangeBar && !isRangeBarInline ? rangeBarHeight : 0);
  const topOffset =
    barsHeight +
    CALENDAR_MIN_HEIGHT +
    (hasRole ? ROLE_HEADER_HEIGHT : 0) +
    (isDayBeside ? 0 : getWorkDayHeaderHeight({ withHoliday: Boolean(holiday) })) +
    (hasFilterRow ? FILTER_HEIGHT : 0);

  // A phone held sideways has no room for the list under the headers: in browsers, the whole screen scrolls then.
  const leastHeight = topOffset + LEAST_LIST;
  const isLow = Platform.OS === 'web' && window.height - TAB_BAR_HEIGHT < leastHeight;

  const drawer = useRef<ModalHandle>(null);
  const renderDrawerButton = useCallback(
    () => !webLayout && <DrawerButton onPress={() => drawer.current?.open()} />,
    [webLayout],
  );
  const renderInlineBar = useCallback(() => renderRangeBar?.(true), [renderRangeBar]);
  const viewScheduleSummary = useCallback(() => {
    if (dateKey === DateKeys.daily) dispatch({ type: 'PLANNER_SEE_SCHEDULE_SUMMARY' });
    navigation.navigate('schedule-summary', { currentDate, dateKey, userId, jobId });
  }, [dispatch, navigation, currentDate, dateKey, userId, jobId]);

  function renderList() {
    if (filter === ListFilters.schedule) {
      return <PlannerSchedules {...{ planner, userId, jobId, topOffset }} emptyText={props.noSchedulesText} />;
    }
    if (!webLayout) return props.renderWorkDays(topOffset);
    return (
      <WorkDayLandscapeList {...{ currentDate, currentDateRange, userId, jobId, topOffset }}>
        {props.renderWorkDays(topOffset)}
      </WorkDayLandscapeList>
    );
  }

  return (
    <Drawer ref={drawer} DrawerContent={props.DrawerContent}>
      <CalendarProvider>
        <CalendarFrame isStill={!isLow} style={[AppTheme.flex, isLow && styles.scrolling]}>
          <View style={[styles.screen, { minHeight: isLow ? leastHeight : undefined }]}>
            <View style={styles.headers}>
              {renderHeader?.(renderDrawerButton())}
              {!isRangeBarInline && renderRangeBar?.(false)}
              <Calendar
                {...{ dateKey, userId, jobId, weeksWidth }}
                // Beside a day that stays, nothing is won by folding its week away.
                scrollTrans={isDayBeside ? undefined : scrollTrans}
                isScreenHeader={!renderHeader}
                headerRight={!renderHeader ? renderDrawerButton : isRangeBarInline ? renderInlineBar : undefined}
                renderDateSummary={props.renderDateSummary}
              />
              {!userId && <RoleHeader />}
              <View style={isDayBeside && [styles.dayBeside, { top: barsHeight, start: weeksWidth }]}>
                <DayHeader
                  {...{ dateKey, currentDate, holiday, userId, jobId }}
                  isBesideWeek={isDayBeside}
                  withFilter={isFilterInline}
                  activeListFilter={filter}
                  handleFilterSelect={selectFilter}
                  onViewScheduleSummary={viewScheduleSummary}
                />
              </View>
              {hasFilterRow && (
                <ListFilter
                  {...{ userId, jobId, scrollTrans }}
                  formattedDate={currentDate}
                  selectedFilter={filter}
                  onFilterSelected={selectFilter}
                />
              )}
              <PlannerLoadingBar {...{ dateKey, currentDate, userId, jobId, filter }} />
            </View>
            {/* Before the list, so that the keyboard need not pass every row to reach them. */}
            <BelowCalendar pointerEvents="box-none" style={styles.buttons}>
              <CompanyOnboardingChecklist />
              {props.buttons}
            </BelowCalendar>
            <CalendarTranslateContainer style={AppTheme.flex}>{renderList()}</CalendarTranslateContainer>
          </View>
        </CalendarFrame>
      </CalendarProvider>
      <PlannerEditors ref={editorsRef} {...{ dateKey, currentDate, userId, jobId }} />
      {props.children}
    </Drawer>
  );
}

const styles = StyleSheet.create({
  scrolling: { overflow: 'scroll' },
  screen: { ...clipped, flex: 1, backgroundColor: colors.bg },
  headers: {
    ...AppTheme.shadowBelow,
    position: 'absolute',
    top: 0,
    start: 0,
    end: 0,
    zIndex: 1,
    backgroundColor: colors.white,
  },
  dayBeside: { position: 'absolute', end: 0 },
  buttons: { ...StyleSheet.absoluteFill, zIndex: 2 },
});
