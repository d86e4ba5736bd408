import { type RouteProp, useRoute } from '@react-navigation/native';
import { useEffect } from 'react';
import { AppHeader } from '@/components/screen/AppHeader';
import { DateKeys } from '@/domain/constants';
import { changeDate, getSelectedDay } from '@/features/calendar';
import { getLastWorkDayJob } from '@/features/workdays';
import { t } from '@/i18n';
import type { Routes } from '@/services/navigation/routes';
import type { AppThunk } from '@/store/dispatch';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getCompany, getJobs, getRoles } from '@/store/selectors';
import { JobPlannerDrawerContent } from '../lists/JobPlannerDrawerContent';
import { PlannerActionOptionsButton, PlannerButtons } from '../planner/PlannerActionOptionsButton';
import { CrewPlanner } from './planner/CrewPlanner';
import { readDay, readId } from './planner/parameters';
import { usePlanner } from './planner/usePlanner';
import { EDITED, useSaves } from './planner/useSaves';

/** The planner of one job. It opens on the day on which somebody worked there last. */
export function WorkDaysJobScreen() {
  const dispatch = useAppDispatch();
  const { params } = useRoute<RouteProp<Routes, 'job-planner'>>();
  const jobId = readId(params?.jobId) ?? '';
  const job = useAppSelector((state) => getJobs(state)?.[jobId]);
  const hasRoles = useAppSelector((state) => getRoles(state) !== null);
  const planner = usePlanner(DateKeys.job, params);
  useSaves(EDITED, ({ queryDate }) => planner.goToDay(queryDate));

  const hasDay = readDay(params?.initialDate) !== undefined;
  useEffect(() => (hasDay || !jobId ? undefined : dispatch(goToLastWorkDay(jobId))), [dispatch, jobId, hasDay]);

  return (
    <CrewPlanner
      planner={planner}
      jobId={jobId}
      noHoursText={t('work_day:no_hours_logged_on_day')}
      noSchedulesText={t('work_day:no_schedule_logged_on_day')}
      renderDrawer={(drawer) => <JobPlannerDrawerContent {...drawer} job={job} showRole={hasRoles} />}
      renderHeader={(drawerButton) => <AppHeader title={job?.name} headerRight={drawerButton} />}
      buttons={
        <PlannerButtons scrollY={planner.scrollY}>
          <PlannerActionOptionsButton
            timesheetsEnabled={planner.features.timesheets}
            schedulingEnabled={planner.features.scheduling}
            onAddWorkDay={planner.onAddWorkDay}
            onAddSchedule={() => planner.editSchedule()}
            selectEmployeeForWorkDay
          />
        </PlannerButtons>
      }
    />
  );
}

/** Returns what calls it off. A late answer leaves alone a day that was chosen meanwhile. */
function goToLastWorkDay(jobId: string): AppThunk<() => void> {
  return (dispatch, getState) => {
    let isWanted = true;
    const getDay = () => getSelectedDay(getState(), DateKeys.job);
    const before = getDay();
    getLastWorkDayJob(getCompany(getState()).pin ?? '', jobId).then(
      (last) => last && isWanted && getDay() === before && dispatch(changeDate(DateKeys.job, last.queryDate)),
      // The planner is as useful on the day that it shows.
      () => {},
    );
    return () => void (isWanted = false);
  };
}
