import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { EmptyTextInline } from '@/components/feedback/emptyStates';
import { Spinner } from '@/components/feedback/Spinner';
import { useModalState } from '@/components/hooks/hooks';
import { SvgIds } from '@/components/icons/Icon';
import { AppTheme, spacing } from '@/components/theme';
import type { Job } from '@/domain/records/job';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getActiveUser, getCompany, mayEditJobs } from '@/store/selectors';
import { AddJobModal } from '../../editor/AddJobModal';
import { Tool } from '../../files/FileButtons';
import { JobListItem } from '../../list/JobListItem';
import { useOpenJob } from '../../list/useOpenJob';
import { listenToClientJobs } from '../../listeners/clientJobs';
import { SectionHeader } from './SectionHeader';

/** The jobs of a client that the user may open, archived ones included. */
export function ClientJobs({ clientId }: { clientId: string }) {
  const { pin } = useAppSelector(getCompany);
  const userId = useAppSelector((state) => getActiveUser(state).id);
  const hasAllJobs = useAppSelector(mayEditJobs);
  const openJob = useOpenJob();
  const [adding, toggleAdding] = useModalState();
  const [all, setAll] = useState<Job[]>();
  useEffect(() => listenToClientJobs(pin, clientId, (jobs) => setAll(Object.values(jobs ?? {}))), [pin, clientId]);

  const jobs = all?.filter(({ accessList }) => hasAllJobs || accessList?.some((id) => id === userId));
  return (
    <>
      <SectionHeader title={t('Screen_Title:job')}>
        {hasAllJobs && <Tool icon={SvgIds.plus} accessibilityLabel={t('job:add_job')} onPress={toggleAdding(true)} />}
      </SectionHeader>
      {!jobs && <Spinner style={styles.spinner} />}
      {jobs?.length === 0 && <EmptyTextInline icon={SvgIds.job} title={t('common:no_jobs')} style={AppTheme.section} />}
      {jobs?.map((job) => (
        <JobListItem key={job.id} job={job} onPress={openJob} />
      ))}
      <AddJobModal visible={adding} client={clientId} placement="clients screen" onRequestClose={toggleAdding(false)} />
    </>
  );
}

const styles = StyleSheet.create({ spinner: { margin: spacing('lg') } });
