import { type RouteProp, useRoute } from '@react-navigation/native';
import { useCallback, useMemo } from 'react';
import { View } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { DrawerContent } from '@/components/drawer/DrawerContent';
import { EmptyText } from '@/components/feedback/emptyStates';
import { Spinner } from '@/components/feedback/Spinner';
import { SvgIds } from '@/components/icons/Icon';
import { AppHeader } from '@/components/screen/AppHeader';
import { AppTheme } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { ListFilters } from '@/domain/company/companySwitches';
import { DateKeys, LinkMessageTypes, TutorialVideoIds, WorkDayTotalFilters } from '@/domain/constants';
import type { Employee } from '@/domain/records/people';
import { useLoadEmployeeWorkDays } from '@/features/calendar/views';
import { EditEmployeeModalManager, EmployeeHeader } from '@/features/employees/views';
import { PAY_ASSIST_HEIGHT, PayAssistContainer } from '@/features/payroll/views';
import { TimeOffRequestDateRangeLoader } from '@/features/time-off';
import { t } from '@/i18n';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { forceGoBack } from '@/services/navigation/leaving';
import type { PlannerStart, Routes } from '@/services/navigation/routes';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppSelector } from '@/store/hooks';
import { getActiveUser, getFeatures, getWorker, hasWagesAccess, isAdmin, isEverybodyLoaded } from '@/store/selectors';
import { UserAgenda, WorkDaySwiperUser } from '../agenda/UserAgenda';
import { StopClock } from '../planner/StopClock';
import { EmployeeDateRangeSummaryContainer } from '../totals/DateRangeSummary';
import { WorkDayTotalChartModal } from '../totals/totalsSheets';
import { PlannerScreen } from './planner/PlannerScreen';
import { usePlanner } from './planner/usePlanner';
import { usePlannerLink } from './planner/usePlannerLink';
import { useRatingQuestion } from './planner/useRatingQuestion';
import { SAVED, useSaves } from './planner/useSaves';
import { useSheet } from '@/components/hooks/useSheet';

/** The hours and shifts of one member: one's own in their tab, anybody's for an admin. */
export function WorkDaysScreen() {
  const { params } = useRoute<RouteProp<Routes, 'my-hours' | 'employee-planner'>>();
  const employeeId = params?.employeeId;
  const user = useAppSelector((state) => getWorker(state, { userId: employeeId ?? getActiveUser(state).id }));
  const isGone = useAppSelector(isEverybodyLoaded);
  if (user) return <Hours user={user} dateKey={employeeId ? DateKeys.employee : DateKeys.activeUser} start={params} />;
  return (
    <View style={AppTheme.flex}>
      <AppHeader />
      <EmptyText svgId={SvgIds.employee} title={t(isGone ? 'employee:gone' : 'common:loading_user')} />
      <View style={AppTheme.alignCenter}>{!isGone && <Spinner />}</View>
    </View>
  );
}

const FEATURED_VIDEOS = [TutorialVideoIds.SUBMITTING_TIMESHEETS, TutorialVideoIds.TIME_CLOCK_SETTINGS];

function Hours({ user, dateKey, start }: { user: Employee; dateKey: DateKeys; start?: PlannerStart }) {
  const userId = user.id;
  const alert = useAlert();
  const navigation = useAppNavigation();
  const { webLayout } = useDimensions();
  const admin = useAppSelector(isAdmin);
  const features = useAppSelector(getFeatures);
  const isSelf = useAppSelector((state) => getActiveUser(state).id === userId);
  const seesWages = useAppSelector(hasWagesAccess);
  const hasPayBar = admin && (isSelf || seesWages) && features.timesheets;

  const planner = usePlanner(
    dateKey,
    start,
    admin && isSelf && features.timesheets ? ListFilters.timesheet : undefined,
  );
  const { currentDate, currentDateRange, scrollY, onEdit, onJobPress, onTimeOffPress } = planner;
  const onRefresh = useLoadEmployeeWorkDays(dateKey, userId);
  useSaves(SAVED, ({ queryDate }) => planner.goToDay(queryDate));
  useRatingQuestion();
  const showSchedule = ({ schedule }: { schedule?: string }) => {
    if (schedule && features.scheduling) planner.editSchedule(schedule);
  };
  usePlannerLink(start, {
    [LinkMessageTypes.scheduleCreated]: showSchedule,
    [LinkMessageTypes.scheduleUpdated]: showSchedule,
  });

  const profile = useSheet();
  const totals = useSheet<WorkDayTotalFilters>();
  const openTotals = totals.open;
  const onTotalsPress = useCallback(() => openTotals(WorkDayTotalFilters.day), [openTotals]);
  const addSchedule = () => {
    if (user.pending) alert('Employee Pending', 'Only linked employees can be scheduled.');
    else planner.editSchedule();
  };
  const leave = () => {
    profile.modal.onRequestClose();
    if (navigation.canGoBack()) navigation.goBack();
    else forceGoBack(navigation, 'admin');
  };

  const openProfile = profile.open;
  const editUser = useCallback(() => openProfile(), [openProfile]);
  const { scrollTrans } = planner;
  const renderPayBar = useCallback(
    (isInline: boolean) => (
      <PayAssistContainer
        userId={userId}
        dateRange={currentDateRange}
        scrollTrans={isInline ? undefined : scrollTrans}
        onEditUser={editUser}
        openWorkDayTotals={() => {
          openTotals(WorkDayTotalFilters.range);
          void trackAmplitude(AmplitudeEvents.work_day_total_view, { placement: 'employee screen header' });
        }}
      />
    ),
    [userId, currentDateRange, scrollTrans, editUser, openTotals],
  );
  const renderSummary = useCallback(
    () => <EmployeeDateRangeSummaryContainer dateRange={currentDateRange} userId={userId} />,
    [currentDateRange, userId],
  );
  const empty = useMemo(() => {
    if (webLayout) return <EmptyText svgId={SvgIds.timesheet} title={t('timeSheet:no_hours_logged')} />;
    const title = t(isSelf ? 'work_day:you_not_recorded_workdays' : 'work_day:employee_not_recorded_workdays');
    return <EmptyText svgId={SvgIds.stopclock} title={title} />;
  }, [webLayout, isSelf]);
  const list = {
    dateKey,
    userId,
    scrollY,
    onRefresh,
    onEdit,
    onJobPress,
    onTimeOffPress,
    onTotalsPress,
    showPaid: true,
    ListEmptyComponent: empty,
  };
  return (
    <PlannerScreen
      planner={planner}
      userId={userId}
      noSchedulesText={t('work_day:no_schedule_for_date')}
      DrawerContent={({ closeDrawer }) => (
        <DrawerContent
          onRequestClose={closeDrawer}
          featuredVideos={FEATURED_VIDEOS}
          route={isSelf ? 'my-hours' : undefined}
          exportParams={{ dateKey, employeeId: user.pending ? undefined : userId }}
        />
      )}
      renderHeader={
        admin
          ? (button) => <EmployeeHeader user={user} name={user.name} onPress={editUser} headerRight={button} />
          : undefined
      }
      renderRangeBar={hasPayBar ? renderPayBar : undefined}
      rangeBarHeight={PAY_ASSIST_HEIGHT}
      renderDateSummary={admin ? undefined : renderSummary}
      renderWorkDays={(topOffset) =>
        webLayout ? (
          <UserAgenda {...list} {...{ topOffset, currentDate }} />
        ) : (
          <WorkDaySwiperUser {...list} topOffset={topOffset} />
        )
      }
      buttons={
        <StopClock
          {...{ userId, currentDate, scrollY }}
          selectedListFilter={planner.filter}
          goToActiveTimer={planner.goToActiveTimer}
          onStop={onEdit}
          onAddWorkDay={planner.onAddWorkDay}
          onAddSchedule={addSchedule}
          disableScheduling={isSelf}
        />
      }
    >
      <EditEmployeeModalManager
        {...profile.modal}
        userId={userId}
        placement="employee screen"
        onDeleteSuccess={leave}
      />
      <WorkDayTotalChartModal
        {...totals.modal}
        {...{ userId, currentDate, currentDateRange }}
        title={t('work_day:totals_employee', { employeeName: user.name || t('common:employee') })}
        initialTotalsFilter={totals.subject}
        hideEmployeeTotals
      />
      <TimeOffRequestDateRangeLoader {...currentDateRange} userId={userId} />
    </PlannerScreen>
  );
}
