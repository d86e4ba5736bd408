/*
 * Leads to the other developer screens and holds the few tools that need no screen of their own.
 * Most rows only navigate. The onboarding row writes to the server for the company in use, test
 * mode is switched in the store, and the text direction is set on the device.
 */
import { useState } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import { useWrite } from '@/components/dialogs/useWrite';
import { CardPage } from '@/components/screen/CardPage';
import { SettingsItem } from '@/components/settings/SettingsItem';
import { SettingsSwitchItem } from '@/components/settings/SettingsSwitchItem';
import { isRTL } from '@/components/theme/direction';
import { startCompanyOnboardingCheckList } from '@/features/onboarding';
import { t } from '@/i18n';
import { forceRightToLeft } from '@/services/device/layoutDirection';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { pastWriteLock } from '@/services/server/writeLock';
import { ActionTypes } from '@/store/actionTypes';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors/getters';
import { explain } from '../failures';

/** The menu of the developers' tools. */
export function DeveloperScreen() {
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const { write } = useWrite();
  const { navigate } = useAppNavigation();
  const pin = useAppSelector((state) => getCompany(state).pin);
  const testMode = useAppSelector((state) => state.app.testMode);
  // The switch draws this local copy, which starts from the direction in force and changes with
  // each press.
  const [rightToLeft, setRightToLeft] = useState(isRTL);

  // The write runs inside pastWriteLock and uses the pin from the current render. Success is
  // announced only when write gives a truthy result. A failure that is not a refusal shows the
  // title 'Error' with no further text.
  const startOnboarding = async () => {
    const start = () => pastWriteLock(() => startCompanyOnboardingCheckList(pin));
    const failure = (error: unknown) => ({ title: 'Error', message: explain(error, '') });
    if (await write(start, { failure })) alert('Success', '');
  };
  // Both calls take the same negated value of this render, so the switch and the device are given
  // the same direction: from false, both get true.
  const flipDirection = () => {
    setRightToLeft(!rightToLeft);
    forceRightToLeft(!rightToLeft);
  };

  return (
    <CardPage>
      <SettingsItem title={t('admin:analytics')} onPress={() => navigate('analytics')} />
      <SettingsItem title={t('translation:email')} onPress={() => navigate('developer-email')} />
      <SettingsItem title={t('admin:database')} onPress={() => navigate('database-functions')} />
      <SettingsItem title="Start company onboarding" onPress={() => void startOnboarding()} />
      <SettingsItem title="Clock in cache" onPress={() => navigate('clock-in-cache')} />
      <SettingsItem title="View as company" onPress={() => navigate('view-as-company')} />
      <SettingsSwitchItem
        title="Test Mode"
        active={testMode}
        onPress={() => dispatch({ type: ActionTypes.TOGGLE_TEST_MODE })}
      />
      <SettingsSwitchItem title="RTL Mode" active={rightToLeft} onPress={flipDirection} lastItem />
    </CardPage>
  );
}
