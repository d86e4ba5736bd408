import { Suspense } from 'react';
import { Platform, StyleSheet } from 'react-native';
import { useOpenings } from '@/components/dialogs/useOpenings';
import { EmptyText } from '@/components/feedback/emptyStates';
import { useModalState } from '@/components/hooks/hooks';
import { lazyView } from '@/components/hosts/lazyView';
import { SvgIds } from '@/components/icons/Icon';
import { PickerCard } from '@/components/pickers/PickerCard';
import { withHalfBottomSheetModal } from '@/components/sheets/withHalfBottomSheetModal';
import type { Job } from '@/domain/records/job';
import { toggleId } from '@/domain/utils/collections';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { mayEditJobs } from '@/store/selectors/company';
import { getJobs } from '@/store/selectors/getters';
import { jobPickerList } from '@/store/selectors/jobs';
import { PickerRow } from './PickerRow';
import { SearchableList } from './SearchableList';
import { useRecentPicks } from './useRecentPicks';

// Few who pick a job add one.
const AddJobModal = lazyView(() => import('../editor/AddJobModal'), 'AddJobModal');

interface JobPickerProps {
  onRequestClose: () => void;
  /** Gets nothing when the choice is cleared. */
  jobPicked?: (job?: Job) => void;
  selectedJob?: Job | null;
  /** Rows have check boxes, and a pick leaves the sheet open. */
  multiSelect?: boolean;
  selectedJobIds?: readonly string[];
  onJobIdsChanged?: (ids: string[]) => void;
  disableNewJob?: boolean;
}

/** Offers every job that is not archived, whoever may open it. */
export const JobPickerModal = withHalfBottomSheetModal(JobPicker);

function JobPicker(props: JobPickerProps) {
  const { onRequestClose, selectedJob, multiSelect, selectedJobIds } = props;
  const jobs = useAppSelector(jobPickerList);
  const allJobs = useAppSelector(getJobs);
  const mayAdd = useAppSelector((state) => !props.disableNewJob && mayEditJobs(state));
  const { recentIds, remember } = useRecentPicks();
  const [adding, toggleAdding] = useModalState();
  const isEditorNeeded = useOpenings(adding) > 0;

  const pick = (job?: Job) => {
    if (job) remember(job.id);
    props.jobPicked?.(job);
    if (job && selectedJobIds) props.onJobIdsChanged?.(toggleId(selectedJobIds, job.id));
    if (!multiSelect) onRequestClose();
  };

  return (
    <PickerCard
      title={t('Screen_Title:job')}
      onRequestClose={onRequestClose}
      addTitle={t('common:new_job')}
      onAdd={mayAdd ? toggleAdding(true) : undefined}
    >
      <SearchableList
        items={jobs}
        recent={recentIds.flatMap((id) => allJobs[id] ?? []).filter(({ archived }) => !archived)}
        recentTitle={t('job:recent')}
        selectedLabel={selectedJob?.name}
        onClear={() => pick()}
        renderRow={(job) => (
          <PickerRow
            key={job.id}
            name={job.name}
            description={job.description}
            checked={multiSelect ? Boolean(selectedJobIds?.includes(job.id)) : undefined}
            onPress={() => pick(job)}
          />
        )}
        empty={<EmptyText svgId={SvgIds.job} title={t(mayAdd ? 'job:admin_empty_list' : 'job:empty_list')} />}
      />
      <Suspense>
        {isEditorNeeded && (
          <AddJobModal
            visible={adding}
            placement="job picker"
            onJobAdded={pick}
            onRequestClose={toggleAdding(false)}
            containerStyle={styles.editor}
          />
        )}
      </Suspense>
    </PickerCard>
  );
}

const styles = StyleSheet.create({ editor: Platform.OS === 'web' ? { maxWidth: 500 } : {} });
