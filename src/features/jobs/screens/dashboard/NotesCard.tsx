import { useState } from 'react';
import { useWrite } from '@/components/dialogs/useWrite';
import { EmptyTextInline } from '@/components/feedback/emptyStates';
import { SvgIds } from '@/components/icons/Icon';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme } from '@/components/theme';
import { PrivacyLevels } from '@/domain/constants';
import type { Job } from '@/domain/records/job';
import { MultilineInput } from '@/features/instructions/views';
import { t } from '@/i18n';
import { useAppDispatch } from '@/store/hooks';
import { PrivacyButton, PrivacyOptions } from '../../files/privacy';
import { usePrivacySheet } from '../../files/usePrivacySheet';
import { updateJob } from '../../operations/updateJobs';
import { AddSaveCancelButtons, DashboardCard } from './DashboardCard';
import { useUnsavedEdit } from './unsavedEdits';

/** The job's free text. */
export function NotesCard({ job }: { job: Job }) {
  const dispatch = useAppDispatch();
  const { details = '' } = job;
  const privacy = job.privacyLevels?.notes ?? PrivacyLevels.PUBLIC;
  const [edit, setEdit] = useState<{ opened: Pick<Job, 'details'>; text: string }>();
  const { busy: saving, write } = useWrite();

  const update = (fields: Partial<Job>, opened: Partial<Job>) => dispatch(updateJob(job.id, fields, opened));
  const setPrivacy = (notes: PrivacyLevels) =>
    update({ privacyLevels: { notes } }, { privacyLevels: job.privacyLevels });
  const sheet = usePrivacySheet({ privacy, closeOnSame: true, save: setPrivacy });
  const start = () => setEdit({ opened: { details }, text: details });
  const save = async () => {
    if (!edit) return;
    const { opened } = edit;
    const saved = { details: edit.text.trim() };
    await write(async () => {
      await update(saved, opened);
      // What was written since then, perhaps in another edit, stays open.
      setEdit((current) => {
        if (current === edit) return undefined;
        return current?.opened === opened ? { ...current, opened: saved } : current;
      });
    });
  };
  const isChanged = edit !== undefined && edit.text.trim() !== edit.opened.details?.trim();
  useUnsavedEdit(isChanged, saving, save);

  return (
    <DashboardCard title={t('common:notes')}>
      {edit ? (
        <MultilineInput
          autoFocus
          value={edit.text}
          onChangeText={(text) => setEdit((current) => current && { ...current, text })}
          placeholder={t('common:write_a_note')}
          accessibilityLabel={t('common:write_a_note')}
          style={[AppTheme.input, AppTheme.multiLineInput]}
        />
      ) : (
        <QuietSurface slop="small" onPress={start}>
          {details ? (
            <Text>{details}</Text>
          ) : (
            <EmptyTextInline icon={SvgIds.edit} title={t('common:tap_to_add_notes')} />
          )}
        </QuietSurface>
      )}
      <AddSaveCancelButtons
        adding={edit !== undefined}
        addLabel={t('common:add_notes')}
        onAdd={start}
        onSave={save}
        saveLoading={saving}
        onCancel={() => setEdit(undefined)}
      >
        <PrivacyButton privacy={privacy} onPress={sheet.open} />
      </AddSaveCancelButtons>
      <PrivacyOptions {...sheet.props} description={t('privacy:job_notes_description')} />
    </DashboardCard>
  );
}
