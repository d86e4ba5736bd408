import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { useAlert } from '@/components/dialogs/alert';
import { DeleteButton } from '@/components/dialogs/dialogButtons';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { alertCommonError } from '@/domain/platform/alerts';
import type { Job } from '@/domain/records/job';
import { t } from '@/i18n';
import { useAppDispatch } from '@/store/hooks';
import { archiveJob, deleteJob } from '../operations/updateJobs';

/** Archives, restores and deletes a saved job. */
export function JobEnd({ job, onDone }: { job: Job; onDone: () => void }) {
  const alert = useAlert();
  const dispatch = useAppDispatch();
  const [running, setRunning] = useState<'archive' | 'delete'>();

  const run = async (name: typeof running, request: Promise<boolean>) => {
    setRunning(name);
    const succeeded = await request;
    setRunning(undefined);
    if (succeeded) onDone();
    else alertCommonError(alert, t);
  };
  const confirmDelete = () =>
    alert(t('job:deleting_job'), t('job:want_to_continue'), [
      { text: t('common:no'), style: 'cancel' },
      { text: t('common:yes'), style: 'destructive', onPress: () => run('delete', dispatch(deleteJob(job.id))) },
    ]);

  return (
    <View style={[AppTheme.borderLightTop, styles.end]}>
      <ButtonSmall
        lightStyle
        label={t(job.archived ? 'job:activate' : 'job:archive')}
        loading={running === 'archive'}
        onPress={() => run('archive', dispatch(archiveJob(job, !job.archived)))}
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
