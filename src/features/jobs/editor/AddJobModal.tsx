import { useState } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import { useFormWrite } from '@/components/dialogs/useWrite';
import { useIsOpen, withFreshStart } from '@/components/dialogs/withFreshStart';
import { useDelayedFocus } from '@/components/hooks/useDelayedFocus';
import { SvgIds } from '@/components/icons/Icon';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import type { Job } from '@/domain/records/job';
import { askYesNo, delayedAlert } from '@/domain/platform/alerts';
import { trimObjectProperties } from '@/domain/utils/collections';
import { instructionHasContent } from '@/features/instructions';
import { InstructionsManager, useFormAfterUploads } from '@/features/instructions/views';
import { t } from '@/i18n';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { timeOfCreation } from '@/services/firebase/serverTime';
import { requireConnection } from '@/services/server/saveOnline';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors/getters';
import { ClientPickerInput } from '../clients/ClientPickerInput';
import { UploadTaskOverlay } from '../files/UploadTaskOverlay';
import { addJob } from '../operations/addJob';
import { FormSection, FormSheet, type FormSheetFrame } from '@/components/sheets/FormSheet';
import { JobEnd } from './JobEnd';
import { createNewJob } from './jobForm';
import { AccessSection, FilesSection, TasksSection } from './sections';
import { TaskGroupCard } from './TaskGroupCard';
import { useJobFiles } from './useJobFiles';

interface AddJobModalProps extends FormSheetFrame {
  /** Without one a new job is made. */
  job?: Job | null;
  /** The id of the client that a new job starts with. */
  client?: string;
  onJobAdded?: (job: Job) => void;
  /** Where the editor was opened; told to the analytics. */
  placement: 'jobs screen' | 'job picker' | 'drawer' | 'clients screen';
}

/** Creates, changes, archives and deletes a job. */
export const AddJobModal = withFreshStart(function AddJob(props: AddJobModalProps) {
  const { job: given, client, onJobAdded, placement, ...sheet } = props;
  const alert = useAlert();
  const dispatch = useAppDispatch();
  const isOpen = useIsOpen(sheet.visible);
  const { openJobAccess } = useAppSelector(getCompany);
  // Blanks that the job came with are no change of this editor.
  const [opened] = useState(() => trimObjectProperties(given ?? createNewJob(client)));
  const [isNew] = useState(!given);
  const [job, setJob] = useState(opened);
  const [nameIncomplete, setNameIncomplete] = useState(false);
  const { running, write } = useFormWrite<'save' | 'archive' | 'delete'>(sheet);
  const files = useJobFiles(opened.id, isNew, sheet.visible);

  const change = (fields: Partial<Job>) => setJob((current) => ({ ...current, ...fields }));

  /** Door codes and the like may stand only there. */
  const copyTaskGroup = async (fields: Partial<Job>) => {
    const loses = job.tasks?.length || job.notes?.some(instructionHasContent);
    const ask: typeof alert = (title, message, buttons) => delayedAlert(alert, title, message, buttons);
    if (!loses || (await askYesNo(ask, t('common:copy_task_group'), t('job:copy_replaces'), t))) change(fields);
  };

  const save = async () => {
    const edited = { ...trimObjectProperties(job), ...(isNew && { createdAt: timeOfCreation() }) };
    if (!edited.name) {
      setNameIncomplete(true);
      return alert(t('job:incomplete'), t('job:enter_name'));
    }
    const store = async () => {
      await requireConnection();
      const saved = await dispatch(addJob(edited, isNew ? null : opened, await files.upload()));
      if (isOpen()) onJobAdded?.(saved);
    };
    const failure = { title: t('job:job_not_added'), message: t('errors:connection_issue') };
    if (!(await write(store, { button: 'save', failure }))) return;
    if (isNew) trackNewJob(edited, files.files.length, placement);
    void logFirebaseEvent('add_job');
  };
  const { onUpload, waiting, requestSave, onLeave } = useFormAfterUploads(save, sheet);

  return (
    <FormSheet
      {...sheet}
      onLeave={onLeave}
      title={t(isNew ? 'job:add_job' : 'job:edit_job')}
      saving={running === 'save' || waiting}
      onSave={requestSave}
    >
      <NameField value={job.name} error={nameIncomplete} takesFocus={isNew} onChange={(name) => change({ name })} />
      <ClientPickerInput
        selectedClient={job.client}
        onClientPicked={(picked) => change({ client: picked?.id ?? '' })}
        inputProps={{ svgId: SvgIds.teamChat }}
      />
      <ModalTextInput
        placeholder={t('job:address')}
        svgId={SvgIds.location}
        autoCorrect={false}
        value={job.address ?? ''}
        onChangeText={(address) => change({ address })}
      />
      <ModalTextInput
        placeholder={t('job:description')}
        svgId={SvgIds.info}
        autoCorrect={false}
        value={job.description ?? ''}
        onChangeText={(description) => change({ description })}
      />
      <TaskGroupCard taskGroup={job.taskGroup} onCopy={copyTaskGroup} />
      <TasksSection ids={job.tasks} onChange={(tasks) => change({ tasks })} />
      <FormSection title={t('common:instructions')} help={t('job:instructions_section_desc')}>
        <InstructionsManager
          instructions={job.notes}
          onInstructionsChange={(notes) => change({ notes })}
          onUpload={onUpload}
        />
      </FormSection>
      {files.mayEdit && <FilesSection control={files} />}
      {!openJobAccess && <AccessSection ids={job.accessList} onChange={(accessList) => change({ accessList })} />}
      {!isNew && (
        <JobEnd job={opened} running={running} onEnd={(button, end) => write(() => dispatch(end), { button })} />
      )}
      <UploadTaskOverlay uploadTasks={files.uploadTasks} />
    </FormSheet>
  );
});

function NameField(props: { value: string; error: boolean; takesFocus: boolean; onChange: (name: string) => void }) {
  const field = useDelayedFocus(props.takesFocus);
  return (
    <ModalTextInput
      innerRef={field}
      placeholder={t('job:job_name_number')}
      svgId={SvgIds.job}
      autoCorrect={false}
      error={props.error}
      value={props.value ?? ''}
      onChangeText={props.onChange}
    />
  );
}

function trackNewJob(job: Job, fileCount: number, placement: string): void {
  trackAmplitude(AmplitudeEvents.add_job, {
    job_name: job.name,
    client_id: job.client,
    tasks_added: job.notes?.length ?? 0,
    employees_assigned: Boolean(job.accessList?.length),
    files_added: fileCount,
    placement,
  });
}
