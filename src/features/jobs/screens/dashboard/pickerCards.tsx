import { useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { useThunkRequest } from '@/components/dialogs/useThunkRequest';
import { useOverlappingWrites } from '@/components/dialogs/useWrite';
import { EmptyTextInline } from '@/components/feedback/emptyStates';
import { useToast } from '@/components/feedback/toast';
import { useModalState } from '@/components/hooks/hooks';
import { SvgIds } from '@/components/icons/Icon';
import type { Job } from '@/domain/records/job';
import { deepEqual, toggleId } from '@/domain/utils/collections';
import { isDeletedMeanwhile } from '@/domain/utils/errors';
import { EmployeeSelect, EmployeeSelectButton } from '@/features/employees/views';
import { SelectWorkDayTaskModalContent, TasksRow } from '@/features/tasks/views';
import { t } from '@/i18n';
import { holdingPage } from '@/services/device/holdPage';
import { useAppDispatch } from '@/store/hooks';
import { updateJob } from '../../operations/updateJobs';
import { DashboardCard } from './DashboardCard';

const none: string[] = [];

interface Edit {
  opened: string[];
  ids: string[];
}

/** The job's tasks. The picker's choice is saved when it closes. */
export function TasksCard({ job }: { job: Job }) {
  const dispatch = useAppDispatch();
  const toast = useToast();
  const stored = job.tasks ?? none;
  const [picking, setPicking] = useState(false);
  const [edit, setEdit] = useState<Edit>();
  const ids = edit?.ids ?? stored;
  const { request, loading } = useThunkRequest(
    dispatch<Promise<void>>,
    ({ ids: tasks, opened }: Edit) => updateJob(job.id, { tasks }, { tasks: opened }),
    () => toast.show(t('common:job_saved')),
    (error) => toast.show(t(isDeletedMeanwhile(error) ? 'errors:record_deleted_message' : 'errors:common_title')),
  );

  const open = () => {
    setEdit({ opened: stored, ids: stored });
    setPicking(true);
  };
  const close = async () => {
    setPicking(false);
    if (!picking || !edit) return;
    if (!deepEqual(edit.opened, edit.ids)) await request(edit);
    setEdit(undefined);
  };

  return (
    <DashboardCard title={t('common:tasks')}>
      {ids.length > 0 ? (
        <TasksRow tasks={ids} />
      ) : (
        <EmptyTextInline icon={SvgIds.note} title={t('common:empty_tasks')} />
      )}
      <ButtonSmall
        lightStyle
        svgId={SvgIds.plus}
        label={t(stored.length > 0 ? 'common:edit_tasks' : 'common:add_tasks')}
        loading={loading}
        onPress={open}
        style={styles.start}
      />
      <SelectWorkDayTaskModalContent
        t={t}
        visible={picking}
        onRequestClose={close}
        selectedTasks={ids}
        onWorkDayTaskPress={({ id }) => setEdit((current) => current && { ...current, ids: toggleId(current.ids, id) })}
      />
    </DashboardCard>
  );
}

/** Who is assigned to the job. Each press in the picker shows at once and is saved; a failure takes back what was not. */
export function AssignedCard({ job, editable }: { job: Job; editable: boolean }) {
  const dispatch = useAppDispatch();
  const [picking, togglePicker] = useModalState();
  const [unsaved, setUnsaved] = useState<string[]>();
  const write = useOverlappingWrites();
  const ids = unsaved ?? job.accessList ?? none;

  // What is picked while a save is on its way goes out together in the next one: on a slow line each takes seconds.
  const latest = useRef<string[]>(undefined);
  const save = async (accessList: string[], opened: string[]): Promise<void> => {
    const outcome = await write(holdingPage(() => dispatch(updateJob(job.id, { accessList }, { accessList: opened }))));
    if (outcome && latest.current && latest.current !== accessList) return save(latest.current, accessList);
    latest.current = undefined;
    setUnsaved(undefined);
  };
  const assign = (accessList: string[]) => {
    const isSaving = latest.current !== undefined;
    latest.current = accessList;
    setUnsaved(accessList);
    if (!isSaving) void save(accessList, ids);
  };

  return (
    <DashboardCard title={t('common:assigned_to_job')}>
      <EmployeeSelectButton
        ids={ids}
        active={picking}
        editable={editable}
        placeholder={t('common:assign_employees')}
        onPress={togglePicker(true)}
      />
      {editable && (
        <EmployeeSelect visible={picking} onRequestClose={togglePicker(false)} selectedIds={ids} onSelect={assign} />
      )}
    </DashboardCard>
  );
}

const styles = StyleSheet.create({ start: { alignSelf: 'flex-start' } });
