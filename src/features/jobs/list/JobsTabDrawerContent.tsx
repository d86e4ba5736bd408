import { DrawerContent, type DrawerContentProps } from '@/components/drawer/DrawerContent';
import { DrawerItem } from '@/components/drawer/DrawerItem';
import { SvgIds } from '@/components/icons/Icon';
import { t } from '@/i18n';

interface JobsTabDrawerContentProps extends Pick<DrawerContentProps, 'onRequestClose' | 'route' | 'featuredVideos'> {
  addJob?: () => void;
  inviteEmployee?: () => void;
  viewDeletedEmployees?: () => void;
  onControlJobAccess?: () => void;
}

/** The drawer of the jobs tab and of the employees tab, with an entry for each action that is given. */
export function JobsTabDrawerContent(props: JobsTabDrawerContentProps) {
  const { addJob, inviteEmployee, viewDeletedEmployees, onControlJobAccess, ...drawer } = props;
  const entries = [
    { action: addJob, icon: SvgIds.plus, text: t('job:add_job') },
    { action: inviteEmployee, icon: SvgIds.plus, text: t('employee:invite_employee') },
    { action: viewDeletedEmployees, icon: SvgIds.employee, text: t('common:deleted_employees') },
    { action: onControlJobAccess, icon: SvgIds.jobAccess, text: t('job:job_access_control_title') },
  ];
  const items = entries
    .filter(({ action }) => action)
    .map(({ action, ...item }) => (
      <DrawerItem
        key={item.text}
        {...item}
        onPress={() => {
          action?.();
          drawer.onRequestClose();
        }}
      />
    ));
  return (
    <DrawerContent {...drawer} hideMonthOptions>
      {items.length > 0 && items}
    </DrawerContent>
  );
}
