import { useAlert } from '@/components/dialogs/alert';
import { CardPage } from '@/components/screen/CardPage';
import { SettingsItem } from '@/components/settings/SettingsItem';
import { Features } from '@/domain/constants';
import { t } from '@/i18n';
import type { AppThunk } from '@/store/dispatch';
import { useAppDispatch } from '@/store/hooks';
import { explain } from '../failures';
import { clearFeature, disableFeature } from '../operations/companies';

const rows = [
  ['database_function:disable_scheduling_feature', disableFeature(Features.SCHEDULING)],
  ['database_function:disable_timesheet_feature', disableFeature(Features.TIMESHEETS)],
  ['database_function:clear_scheduling_feature', clearFeature(Features.SCHEDULING)],
  ['database_function:clear_timesheet_feature', clearFeature(Features.TIMESHEETS)],
] as const;

/** Changes the feature switches of the company in use. */
export function DeveloperDatabaseScreen() {
  const dispatch = useAppDispatch();
  const alert = useAlert();

  const showFailure = (error: unknown) => alert(t('errors:common_title'), explain(error, t('errors:common_message')));
  const confirm = (change: AppThunk<Promise<void>>) =>
    alert(t('database_function:you_sure'), '', [
      { text: t('common:no'), style: 'cancel' },
      { text: t('common:yes'), onPress: () => void dispatch(change).catch(showFailure) },
    ]);

  return (
    <CardPage>
      {rows.map(([title, change], index) => (
        <SettingsItem
          key={title}
          title={t(title)}
          onPress={() => confirm(change)}
          lastItem={index === rows.length - 1}
        />
      ))}
    </CardPage>
  );
}
