import { StyleSheet } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { useModalState } from '@/components/hooks/hooks';
import { SvgIds } from '@/components/icons/Icon';
import { toggleId } from '@/domain/utils/collections';
import { EmployeeSelect, EmployeeSelectButton } from '@/features/employees/views';
import { SelectWorkDayTaskModalContent, TasksRow } from '@/features/tasks/views';
import { t } from '@/i18n';
import { LocalFileManagement } from '../files/LocalFileManagement';
import { PrivacyOptions } from '../files/privacy';
import { FormSection } from '@/components/sheets/FormSheet';
import type { JobFilesControl } from './useJobFiles';

interface IdsProps {
  ids?: string[];
  onChange: (ids: string[]) => void;
}

const none: string[] = [];

export function TasksSection({ ids = none, onChange }: IdsProps) {
  const [picking, toggle] = useModalState();
  const hasTasks = ids.length > 0;
  return (
    <>
      <FormSection title={t('common:tasks')} help={t('job:tasks_section_desc')}>
        {hasTasks && <TasksRow tasks={ids} onRemove={(id) => onChange(toggleId(ids, id))} />}
        <ButtonSmall
          lightStyle
          svgId={hasTasks ? SvgIds.edit : SvgIds.plus}
          label={t(hasTasks ? 'common:edit_tasks' : 'common:add_tasks')}
          onPress={toggle(true)}
          style={styles.start}
        />
      </FormSection>
      <SelectWorkDayTaskModalContent
        t={t}
        visible={picking}
        onRequestClose={toggle(false)}
        selectedTasks={ids}
        onWorkDayTaskPress={({ id }) => onChange(toggleId(ids, id))}
      />
    </>
  );
}

export function FilesSection({ control }: { control: JobFilesControl }) {
  const [choosing, toggle] = useModalState();
  return (
    <>
      <FormSection title={t('common:files')}>
        <LocalFileManagement
          files={control.files}
          addFiles={control.add}
          deleteFiles={control.remove}
          renamePendingFile={control.rename}
          privacy={control.privacy}
          onChangePrivacy={toggle(true)}
        />
      </FormSection>
      <PrivacyOptions
        closeOnSelect
        visible={choosing}
        onRequestClose={toggle(false)}
        description={t('privacy:job_files_description')}
        selectedPrivacy={control.privacy}
        onSelect={control.choosePrivacy}
      />
    </>
  );
}

export function AccessSection({ ids = none, onChange }: IdsProps) {
  const [picking, toggle] = useModalState();
  return (
    <>
      <FormSection title={t('common:assigned_to_job')}>
        <EmployeeSelectButton
          ids={ids}
          active={picking}
          placeholder={t('common:assign_employees')}
          onPress={toggle(true)}
        />
      </FormSection>
      <EmployeeSelect
        visible={picking}
        onRequestClose={toggle(false)}
        selectedIds={ids}
        onSelect={(picked) => onChange(picked)}
      />
    </>
  );
}

const styles = StyleSheet.create({ start: { alignSelf: 'flex-start' } });
