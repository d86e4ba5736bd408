/*
 * Fills the shared planner frame with what a planner without a single user needs. The day, the
 * filter and the press handlers arrive ready in `planner`; two sheets, for roles and for totals,
 * are held here, and their `open` functions go to the drawer and to the work day list. The frame
 * calls back with the offset of its headers when it wants the list, while loaders and sheets are
 * mounted as its children.
 */
import { type ReactNode, useCallback, useMemo } from 'react';
import { EmptyText } from '@/components/feedback/emptyStates';
import { SvgIds } from '@/components/icons/Icon';
import { useDimensions } from '@/components/theme/useDimensions';
import { ListFilters } from '@/domain/company/companySwitches';
import { WorkDayTotalFilters } from '@/domain/constants';
import { TimeOffRequestDateRangeLoader } from '@/features/time-off';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { selectWorkDayTotalsScope } from '@/store/selectors';
import { RoleFilterModal } from '../../dayHeader/RoleFilterModal';
import { WeekStartLoader } from '../../dayList/WeekStartLoader';
import { WorkDaysList, type WorkDaysListProps, WorkDaySwiper } from '../../dayList/WorkDaysList';
import { DateRangeSummaryContainer } from '../../totals/DateRangeSummary';
import { WorkDayTotalChartModal } from '../../totals/totalsSheets';
import { WorkDayTotalsManager } from '../../totals/WorkDayTotalsManager';
import { PlannerScreen } from './PlannerScreen';
import type { Planner } from './usePlanner';
import { useSheet } from '@/components/hooks/useSheet';

interface CrewPlannerProps extends Pick<WorkDaysListProps, 'jobId' | 'focusedWorkDay' | 'onFocusWorkDay'> {
  planner: Planner;
  /**
   * Called with the means to close the drawer and to open the role sheet, as that sheet is mounted
   * beside the drawer's content and not in it.
   */
  renderDrawer: (drawer: { onRequestClose: () => void; selectRole: () => void }) => ReactNode;
  renderHeader?: (drawerButton: ReactNode) => ReactNode;
  noHoursText: string;
  noSchedulesText: string;
  buttons: ReactNode;
  children?: ReactNode;
}

/** The planner of everybody, or of everybody on a job: it loads day by day, narrows to a role and has the server's totals. */
export function CrewPlanner(props: CrewPlannerProps) {
  // What is not picked out here, `planner` and `jobId` included, is spread onto PlannerScreen, so
  // a new prop lands there unless it is named in this line.
  const { renderDrawer, noHoursText, focusedWorkDay, onFocusWorkDay, children, ...screen } = props;
  const { planner, jobId } = screen;
  const { dateKey, currentDate, currentDateRange, scrollY, onEdit, onUserPress, onTimeOffPress } = planner;
  const { webLayout } = useDimensions();
  const totalsScope = useAppSelector((state) => selectWorkDayTotalsScope(state, { dateKey, jobId }));
  const roles = useSheet();
  const totals = useSheet();

  // Depends on two plain values only, so a change of the shown date leaves the function as it is.
  const renderSummary = useCallback(() => <DateRangeSummaryContainer {...{ dateKey, jobId }} />, [dateKey, jobId]);
  const empty = useMemo(() => <EmptyText svgId={SvgIds.timesheet} title={noHoursText} />, [noHoursText]);
  // Shared by the wide list and the swiper. Without a job, a press on one goes to the planner;
  // with a `jobId` of 'j-1', say, the object holds `hideJob: true` and no `onJobPress`. The check
  // is against undefined, so any string counts as a job.
  const list = {
    dateKey,
    jobId,
    scrollY,
    focusedWorkDay,
    onFocusWorkDay,
    onEdit,
    onUserPress,
    onTimeOffPress,
    ...(jobId === undefined ? { onJobPress: planner.onJobPress } : { hideJob: true }),
    onTotalsPress: totals.open,
    ListEmptyComponent: empty,
  };
  // The time off loader gets the same day as start and end, whichever list is shown; the week
  // start loader is mounted only while the timesheet filter is on.
  return (
    <PlannerScreen
      {...screen}
      DrawerContent={({ closeDrawer }) => renderDrawer({ onRequestClose: closeDrawer, selectRole: roles.open })}
      renderDateSummary={planner.features.timesheets ? renderSummary : undefined}
      renderWorkDays={(topOffset) =>
        webLayout ? (
          <WorkDaysList {...list} {...{ topOffset, currentDate }} />
        ) : (
          <WorkDaySwiper {...list} topOffset={topOffset} />
        )
      }
    >
      <WorkDayTotalsManager {...totalsScope} />
      <TimeOffRequestDateRangeLoader start={currentDate} end={currentDate} />
      {planner.filter === ListFilters.timesheet && <WeekStartLoader date={currentDate} jobId={jobId} />}
      <RoleFilterModal {...roles.modal} />
      {!webLayout && (
        <WorkDayTotalChartModal
          {...totals.modal}
          {...{ jobId, currentDate, currentDateRange }}
          title={t('common:work_day_totals')}
          initialTotalsFilter={WorkDayTotalFilters.day}
        />
      )}
      {children}
    </PlannerScreen>
  );
}
