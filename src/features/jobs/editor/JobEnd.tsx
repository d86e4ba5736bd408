import { StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { useAlert } from '@/components/dialogs/alert';
import { DeleteButton } from '@/components/dialogs/dialogButtons';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import type { Job } from '@/domain/records/job';
import { t } from '@/i18n';
import type { AppThunk } from '@/store/dispatch';
import { useAppSelector } from '@/store/hooks';
import { getJobs } from '@/store/selectors/getters';
import { archiveJob, deleteJob } from '../operations/updateJobs';

interface JobEndProps {
  job: Job;
  running?: string;
  onEnd: (button: 'archive' | 'delete', end: AppThunk<Promise<void>>) => void;
}

/** Archives, restores and deletes a saved job. */
export function JobEnd({ job, running, onEnd }: JobEndProps) {
  const alert = useAlert();
  // The form may have been open since before somebody restored the job.
  const known = useAppSelector(getJobs)[job.id] ?? job;
  const confirmDelete = () =>
    alert(t('job:deleting_job'), t('job:want_to_continue'), [
      { text: t('common:no'), style: 'cancel' },
      { text: t('common:yes'), style: 'destructive', onPress: () => onEnd('delete', deleteJob(known)) },
    ]);

  return (
    <View style={[AppTheme.borderLightTop, styles.end]}>
      <ButtonSmall
        lightStyle
        label={t(job.archived ? 'job:activate' : 'job:archive')}
        loading={running === 'archive'}
        onPress={() => onEnd('archive', archiveJob(job, !job.archived))}
        style={styles.archive}
      />
      {!job.archived && (
        <Text style={[AppTheme.textSmallMeta, AppTheme.centerText]}>{t('job:link_option_disabled')}</Text>
      )}
      <DeleteButton loading={running === 'delete'} onPress={confirmDelete} style={styles.delete} />
    </View>
  );
}

const styles = StyleSheet.create({
  end: { gap: spacing('sm'), marginTop: spacing('xl'), paddingTop: spacing('lg') },
  archive: { alignSelf: 'center' },
  delete: { marginEnd: -spacing('md') },
});
