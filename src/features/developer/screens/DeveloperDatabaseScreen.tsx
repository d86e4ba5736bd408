/*
 * Offers a fixed set of changes to the scheduling and timesheet features, each behind a question.
 * A press asks for confirmation, then dispatches the row's thunk through useWrite, which gets the
 * row's title and the text for a failure.
 */
import { useAlert } from '@/components/dialogs/alert';
import { useWrite } from '@/components/dialogs/useWrite';
import { Spinner } from '@/components/feedback/Spinner';
import { CardPage } from '@/components/screen/CardPage';
import { SettingsItem } from '@/components/settings/SettingsItem';
import { Features } from '@/domain/constants';
import { askYesNo } from '@/domain/platform/alerts';
import { t } from '@/i18n';
import type { AppThunk } from '@/store/dispatch';
import { useAppDispatch } from '@/store/hooks';
import { explain } from '../failures';
import { clearFeature, disableFeature } from '../operations/companies';

/**
 * The thunks are made once, when the module loads, but nothing is written until one is dispatched.
 * clearFeature looks up the company at that moment, so it follows a later change of company. The
 * first member serves as translation key, React key and button name, and must be unique.
 */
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
  const { busy, running, write } = useWrite();

  const failure = (error: unknown) => ({
    title: t('errors:common_title'),
    message: explain(error, t('errors:common_message')),
  });
  const confirm = async (button: string, change: AppThunk<Promise<void>>) => {
    // A press during a running write ends before the question is asked.
    if (busy || !(await askYesNo(alert, t('database_function:you_sure'), '', t))) return;
    // The title passed as button is what running is compared with to place the spinner.
    await write(() => dispatch(change), { button, failure });
  };

  return (
    <CardPage>
      {rows.map(([title, change], index) => (
        <SettingsItem
          key={title}
          title={t(title)}
          RightComponent={running === title && <Spinner />}
          onPress={() => void confirm(title, change)}
          lastItem={index === rows.length - 1}
        />
      ))}
    </CardPage>
  );
}
