import { type RouteProp, useIsFocused, useRoute } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { Screen } from '@/components/drawer/Screen';
import { Spinner } from '@/components/feedback/Spinner';
import { useModalState } from '@/components/hooks/hooks';
import { InfoLabel } from '@/components/surfaces/labels';
import { AppTheme, colors, spacing } from '@/components/theme';
import { loadWorkDayJobHistory } from '@/features/workdays';
import { t } from '@/i18n';
import type { Routes } from '@/services/navigation/routes';
import { leaveForJobs } from '@/services/navigation/leaving';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getJobs, workDaysJobSections } from '@/store/selectors';
import { RoleFilterModal } from '../dayHeader/RoleFilterModal';
import { RoleHeader } from '../dayHeader/RoleHeader';
import { EditableWorkDays } from '../lists/EditableWorkDays';
import { JobPlannerDrawerContent } from '../lists/JobPlannerDrawerContent';

/** Every work day on one job. */
export function WorkDayJobListViewScreen() {
  const jobId = useRoute<RouteProp<Routes, 'job-workdays'>>().params?.jobId ?? '';
  const job = useRememberedJob(jobId);
  const [choosesRole, toggleRoles] = useModalState();
  return (
    <Screen
      title={job?.name}
      style={AppTheme.container}
      DrawerContent={({ closeDrawer }) => (
        <JobPlannerDrawerContent
          hideMonthOptions
          showRole
          job={job}
          selectRole={toggleRoles(true)}
          onRequestClose={closeDrawer}
        />
      )}
    >
      <RoleHeader />
      {job && <JobWorkDaysSectionList key={job.id} jobId={job.id} />}
      <RoleFilterModal visible={choosesRole} onRequestClose={toggleRoles(false)} />
    </Screen>
  );
}

function JobWorkDaysSectionList({ jobId }: { jobId: string }) {
  const dispatch = useAppDispatch();
  const sections = useAppSelector((state) => workDaysJobSections(state, { jobId }));
  const isConnected = useAppSelector((state) => state.network.connected);
  const isLoading = useAppSelector((state) => state.workDays.jobHistoryLoading);
  const error = useAppSelector((state) => state.workDays.jobHistoryError);

  // The job's dashboard has loaded them, unless this screen was opened by its address.
  const [mustLoad] = useState(sections.length === 0);
  useEffect(
    () => (mustLoad && isConnected ? dispatch(loadWorkDayJobHistory(jobId)) : undefined),
    [dispatch, jobId, mustLoad, isConnected],
  );

  const waiting = isLoading ? <Spinner color={colors.highlight} style={styles.state} /> : undefined;
  const failed = error ? <InfoLabel text={t('common:failed_to_load')} style={AppTheme.section} /> : undefined;
  return (
    <EditableWorkDays hideJob workDays={sections} ListEmptyComponent={isConnected ? (waiting ?? failed) : undefined} />
  );
}

/** A job that is deleted meanwhile stays on the screen; one that never was leads to the list of jobs. */
function useRememberedJob(jobId: string) {
  const navigation = useAppNavigation();
  const isFocused = useIsFocused();
  const stored = useAppSelector((state) => getJobs(state)[jobId]);
  const isLoading = useAppSelector((state) => state.jobs.isLoading);
  const [job, setJob] = useState(stored);
  if (stored && stored !== job) setJob(stored);
  useEffect(() => {
    if (!job && !isLoading && isFocused) leaveForJobs(navigation);
  }, [job, isLoading, isFocused, navigation]);
  return job;
}

const styles = StyleSheet.create({
  state: { alignSelf: 'center', margin: spacing('xxl') },
});
