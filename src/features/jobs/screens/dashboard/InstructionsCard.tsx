import { useState } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import { EmptyTextInline } from '@/components/feedback/emptyStates';
import { useThunkRequest } from '@/components/hooks/useThunkRequest';
import { SvgIds } from '@/components/icons/Icon';
import { alertCommonError } from '@/domain/platform/alerts';
import type { Instruction } from '@/domain/records/instruction';
import type { Job } from '@/domain/records/job';
import { instructionHasContent } from '@/features/instructions';
import { InstructionsManager, JobInstructionList, useSaveAfterUploads } from '@/features/instructions/views';
import { t } from '@/i18n';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { mayEditJobs } from '@/store/selectors';
import { updateJob } from '../../operations/updateJobs';
import { AddSaveCancelButtons, DashboardCard } from './DashboardCard';

interface Edit {
  /** The save lays only what differs from these over the stored ones, so marks set meanwhile stay. */
  opened: Instruction[];
  notes: Instruction[];
}

export function InstructionsCard({ job }: { job: Job }) {
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const mayEdit = useAppSelector(mayEditJobs);
  const [edit, setEdit] = useState<Edit>();
  const close = () => setEdit(undefined);

  const { request, loading } = useThunkRequest(
    (action: ReturnType<typeof updateJob>) => dispatch(action),
    ({ opened, notes }: Edit) => updateJob(job.id, { notes: notes.filter(instructionHasContent) }, opened),
    close,
    () => alertCommonError(alert, t),
  );
  const { onUpload, waiting, requestSave } = useSaveAfterUploads(() => edit && request(edit), edit !== undefined);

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
          onAdd={() => setEdit({ opened: [...(job.notes ?? [])], notes: job.notes ?? [] })}
          onSave={requestSave}
          saveLoading={loading || waiting}
          onCancel={close}
        />
      )}
    </DashboardCard>
  );
}
