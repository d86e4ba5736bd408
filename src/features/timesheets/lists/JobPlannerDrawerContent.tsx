import { DrawerContent, type DrawerContentProps } from '@/components/drawer/DrawerContent';
import { DrawerItem } from '@/components/drawer/DrawerItem';
import { useModalState } from '@/components/hooks/hooks';
import { SvgIds } from '@/components/icons/Icon';
import type { Job } from '@/domain/records/job';
import { AddJobModal } from '@/features/jobs/views';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { mayEditJobs } from '@/store/selectors';

interface JobPlannerDrawerContentProps extends Omit<DrawerContentProps, 'children'> {
  job?: Job | null;
  showRole?: boolean;
  /** Opens the choice of a role. */
  selectRole?: () => void;
  viewFiles?: () => void;
}

/** The drawer of a job's screens. */
export function JobPlannerDrawerContent({
  job,
  showRole,
  selectRole,
  viewFiles,
  ...drawer
}: JobPlannerDrawerContentProps) {
  const mayEdit = useAppSelector(mayEditJobs);
  const [isEditing, toggleEditor] = useModalState();
  const andClose = (action: () => void) => () => {
    action();
    drawer.onRequestClose();
  };
  return (
    <>
      <DrawerContent {...drawer}>
        {showRole && selectRole && (
          <DrawerItem icon={SvgIds.role} text={t('common:sort_by_role')} onPress={andClose(selectRole)} />
        )}
        {viewFiles && (
          <DrawerItem icon={SvgIds.simpleFile} text={t('common:job_files')} onPress={andClose(viewFiles)} />
        )}
        {mayEdit && (
          <DrawerItem
            icon={SvgIds.edit}
            text={t('job:edit_job')}
            onPress={() => job && andClose(toggleEditor(true))()}
          />
        )}
      </DrawerContent>
      {job && <AddJobModal job={job} placement="drawer" visible={isEditing} onRequestClose={toggleEditor(false)} />}
    </>
  );
}
