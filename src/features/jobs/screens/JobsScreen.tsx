import { useCallback, useDeferredValue, useMemo, useState } from 'react';
import { Platform } from 'react-native';
import { useSharedValue } from 'react-native-reanimated';
import { Screen } from '@/components/drawer/Screen';
import { NetworkConnectedBarLoader } from '@/components/feedback/BarLoader';
import { useModalState } from '@/components/hooks/hooks';
import { ActionButton } from '@/components/screen/ActionButton';
import { ActionButtonContainer } from '@/components/screen/ActionButtonContainer';
import { TutorialVideoIds } from '@/domain/constants';
import type { Job } from '@/domain/records/job';
import { CompanyOnboardingChecklist } from '@/features/company-settings/views';
import { t } from '@/i18n';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { isAdmin, mayEditJobs, selectArchivedJobs, sortJobsByName } from '@/store/selectors';
import { AddJobModal } from '../editor/AddJobModal';
import { JobsTabDrawerContent } from '../list/JobsTabDrawerContent';
import { listenJobs } from '../listeners/jobs';
import { JobAccessControlModal } from './jobs/JobAccessControlModal';
import { type JobFilters, orderJobs, searchJobs } from './jobs/jobFilters';
import { JobList, NoJobs } from './jobs/JobList';
import { JobListHeader } from './jobs/JobListHeader';

const VIDEOS = [TutorialVideoIds.TRACKING_JOB_LABOR, TutorialVideoIds.ASSIGNING_JOB_TASKS];

/** The jobs that the user may open. */
export function JobsScreen() {
  const admin = useAppSelector(isAdmin);
  const mayAdd = useAppSelector(mayEditJobs);
  const [editor, setEditor] = useState<{ job?: Job }>();
  const [accessOpen, toggleAccess] = useModalState();
  const edit = useCallback((job: Job) => setEditor({ job }), []);
  const add = mayAdd ? () => setEditor({}) : undefined;

  return (
    <Screen
      title={t('Screen_Title:job')}
      DrawerContent={({ closeDrawer }) => (
        <JobsTabDrawerContent
          route="jobs"
          featuredVideos={VIDEOS}
          onRequestClose={closeDrawer}
          addJob={add}
          onControlJobAccess={admin ? toggleAccess(true) : undefined}
        />
      )}
    >
      <FilteredJobs onAdd={add} onEdit={admin ? edit : undefined} />
      <CompanyOnboardingChecklist />
      <AddJobModal
        visible={editor !== undefined}
        job={editor?.job}
        placement="jobs screen"
        onRequestClose={() => setEditor(undefined)}
      />
      <JobAccessControlModal visible={accessOpen} onRequestClose={toggleAccess(false)} />
    </Screen>
  );
}

/** Holds the filters, so that typing renders neither the drawer nor the dialogs. */
function FilteredJobs({ onAdd, onEdit }: { onAdd?: () => void; onEdit?: (job: Job) => void }) {
  const dispatch = useAppDispatch();
  const active = useAppSelector(sortJobsByName);
  const archived = useAppSelector(selectArchivedJobs);
  const isLoading = useAppSelector((state) => state.jobs.isLoading);
  const scrollY = useSharedValue(0);
  const [filters, setFilters] = useState<JobFilters>({ search: '', orderBy: 'name', view: 'active' });

  // The field shows a letter before the rows follow it.
  const { search, orderBy, view } = useDeferredValue(filters);
  const all = view === 'archived' && archived.length > 0 ? archived : active;
  const ordered = useMemo(() => orderJobs(all, orderBy), [all, orderBy]);
  const jobs = useMemo(() => searchJobs(ordered, search), [ordered, search]);

  return (
    <>
      <JobList
        jobs={jobs}
        onEdit={onEdit}
        scrollY={scrollY}
        onRefresh={() => dispatch(listenJobs())}
        ListHeaderComponent={
          <JobListHeader
            filters={filters}
            hasArchived={archived.length > 0}
            onChange={(change) => setFilters((current) => ({ ...current, ...change }))}
          />
        }
        ListEmptyComponent={
          <NoJobs isSearching={search !== ''} mayAdd={!!onAdd} onAddFirst={active.length === 0 ? onAdd : undefined} />
        }
      />
      <NetworkConnectedBarLoader loading={isLoading} />
      {onAdd && all.length > 0 && (
        <ActionButtonContainer scrollY={scrollY}>
          <ActionButton
            title={Platform.OS === 'web' ? t('job:add_job') : undefined}
            accessibilityLabel={t('job:add_job')}
            onPress={onAdd}
          />
        </ActionButtonContainer>
      )}
    </>
  );
}
