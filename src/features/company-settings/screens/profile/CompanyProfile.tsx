import { use, useImperativeHandle, useState } from 'react';
import { View } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { useModalState } from '@/components/hooks/hooks';
import { SvgIds } from '@/components/icons/Icon';
import { LocalizationSelect } from '@/components/regionPicker/LocalizationSelect';
import type { Company } from '@/domain/records/company';
import { deepEqual } from '@/domain/utils/collections';
import { LogoRow } from '@/features/account/views';
import { t } from '@/i18n';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppSelector } from '@/store/hooks';
import { isOwner } from '@/store/selectors';
import { SettingBox } from '../../form/CompanySetting';
import { type SettingsFormProps, SettingsHost } from '../../form/contract';
import { BoxedInput, Field, FieldRow, PickerField } from '../../form/controls';
import { SettingsForm } from '../../form/SettingsForm';
import { editSettings } from '../../form/settingsEdit';
import { PayPeriodSelectModal } from '../../payPeriod/PayPeriodSelectModal';
import { SettingGroupTab } from './SettingGroupTab';

/** The longest name that the database takes. */
const MAX_NAME_LENGTH = 200;

/** Who the company is and when it pays, and the ways to its other settings. */
export function CompanyProfile({ company, onSave, placement, ref, ...layout }: SettingsFormProps) {
  const alert = useAlert();
  const navigation = useAppNavigation();
  const { leaveFor } = use(SettingsHost);
  const inTutorial = useAppSelector((state) => state.tutorial.active);
  const owns = useAppSelector(isOwner);
  const [opened] = useState(company);
  const [edited, setEdited] = useState(opened);
  const [incomplete, setIncomplete] = useState({ name: false, displayName: false });
  const [payPeriodVisible, togglePayPeriod] = useModalState();
  const change = (changes: Partial<Company>) => setEdited((held) => ({ ...held, ...changes }));

  const handleSubmit = () => {
    const missing = { name: !edited.name.trim(), displayName: !edited.displayName?.trim() };
    setIncomplete(missing);
    if (missing.name || missing.displayName || !edited.payPeriod) {
      return alert(t('company:incomplete_info'), t('company:complete_required_info'));
    }
    onSave(editSettings(opened, edited));
  };
  useImperativeHandle(ref, () => ({ hasUpdate: () => !deepEqual(opened, edited), triggerUpdate: handleSubmit }));

  const nameField = (key: 'name' | 'displayName', caption: string) => (
    <Field caption={caption}>
      <BoxedInput
        autoCapitalize="words"
        autoCorrect={false}
        returnKeyType="done"
        maxLength={MAX_NAME_LENGTH}
        accessibilityLabel={caption}
        value={edited[key] ?? ''}
        error={incomplete[key]}
        onChangeText={(text) => change({ [key]: text })}
      />
    </Field>
  );
  const profile = (
    <SettingBox>
      <View>
        <LogoRow company={edited} onChange={(logo) => change({ logo })} />
        <FieldRow>
          {nameField('name', t('company:company_name'))}
          {nameField('displayName', t(owns ? 'company:your_name' : 'company:owner_name'))}
        </FieldRow>
      </View>
      <FieldRow>
        <Field caption={t('company:pay_period')}>
          <PickerField
            icon={SvgIds.calendar}
            accessibilityLabel={[t('company:pay_period'), edited.payPeriodDescription].filter(Boolean).join(', ')}
            value={edited.payPeriodDescription}
            onPress={togglePayPeriod(true)}
          />
          <PayPeriodSelectModal
            visible={payPeriodVisible}
            placement={placement}
            onClose={togglePayPeriod(false)}
            onSubmit={(settings) => {
              change(settings);
              togglePayPeriod(false)();
            }}
          />
        </Field>
      </FieldRow>
      <FieldRow>
        <Field caption={t('company:region')}>
          <LocalizationSelect
            t={t}
            locale={edited.locale}
            onRegionSelect={(locale, currencyCode) => change({ locale, currencyCode })}
          />
        </Field>
      </FieldRow>
    </SettingBox>
  );
  const groups = (
    <>
      <SettingGroupTab
        title={t('company:time_clock_settings_title')}
        message={t('company:time_clock_settings_message')}
        onPress={() => leaveFor(() => navigation.replace('time-clock-settings'))}
      />
      <SettingGroupTab
        title={t('company:payroll_settings')}
        message={t('company:payroll_settings_message')}
        onPress={() => leaveFor(() => navigation.replace('payroll-settings'))}
      />
    </>
  );
  return <SettingsForm {...layout} showTop={inTutorial} first={profile} second={groups} onSave={handleSubmit} />;
}
