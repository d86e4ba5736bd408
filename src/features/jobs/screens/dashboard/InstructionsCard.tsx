import { useState } from 'react';
import { useWrite } from '@/components/dialogs/useWrite';
import { EmptyTextInline } from '@/components/feedback/emptyStates';
import { SvgIds } from '@/components/icons/Icon';
import type { Instruction } from '@/domain/records/instruction';
import type { Job } from '@/domain/records/job';
import { deepEqual } from '@/domain/utils/collections';
import { instructionHasContent } from '@/features/instructions';
import { InstructionsManager, JobInstructionList, useSaveAfterUploads } from '@/features/instructions/views';
import { t } from '@/i18n';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { mayEditJobs } from '@/store/selectors';
import { updateJob } from '../../operations/updateJobs';
import { AddSaveCancelButtons, DashboardCard } from './DashboardCard';
import { useUnsavedEdit } from './unsavedEdits';

interface Edit {
  /** The save lays only what differs from these over the stored ones, so marks set meanwhile stay. */
  opened: Pick<Job, 'notes'>;
  /** What a save has stored of this edit, which goes on. */
  saved?: Pick<Job, 'notes'>;
  notes: Instruction[];
}

const filled = ({ notes }: Pick<Job, 'notes'>) => notes?.filter(instructionHasContent) ?? [];

export function InstructionsCard({ job }: { job: Job }) {
  const dispatch = useAppDispatch();
  const mayEdit = useAppSelector(mayEditJobs);
  const [edit, setEdit] = useState<Edit>();
  const { busy, write } = useWrite();

  const save = async () => {
    if (!edit) return;
    const saved = { notes: filled(edit) };
    await write(async () => {
      await dispatch(updateJob(job.id, saved, edit.saved ?? edit.opened));
      // What was written since then, perhaps in another edit, stays open.
      setEdit((current) => {
        if (current === edit) return undefined;
        return current?.opened === edit.opened ? { ...current, saved } : current;
      });
    });
  };
  const { onUpload, uploading, waiting, requestSave } = useSaveAfterUploads(save, edit !== undefined);
  const isSaving = busy || waiting;
  const isChanged = edit !== undefined && (uploading || !deepEqual(filled(edit), filled(edit.saved ?? edit.opened)));
  useUnsavedEdit(isChanged, isSaving, requestSave);

  return (
    <DashboardCard title={t('common:instructions')}>
      {edit ? (
        <InstructionsManager
          autoAdd
          instructions={edit.notes}
          // The upload of an edit that was cancelled may end during the next one.
          onInstructionsChange={(notes) =>
            setEdit((current) => (current?.opened === edit.opened ? { ...current, notes } : current))
          }
          onUpload={onUpload}
        />
      ) : (
        <JobInstructionList
          showCompletion
          jobId={job.id}
          ListEmptyComponent={<EmptyTextInline icon={SvgIds.note} title={t('common:empty_instructions')} />}
        />
      )}
      {(mayEdit || edit) && (
        <AddSaveCancelButtons
          adding={edit !== undefined}
          addLabel={t('common:add_instructions')}
          onAdd={() => setEdit({ opened: { notes: job.notes }, notes: job.notes ?? [] })}
          onSave={requestSave}
          saveLoading={isSaving}
          onCancel={() => setEdit(undefined)}
        />
      )}
    </DashboardCard>
  );
}
