import { useImperativeHandle, useState } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import { deepEqual } from '@/domain/utils/collections';
import { withoutUndefined } from '@/domain/utils/mergeChanges';
import { t } from '@/i18n';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { getPayrollSettingsParams } from '@/services/analytics/settingsParams';
import { CompanySetting } from '../form/CompanySetting';
import type { SettingsFormProps } from '../form/contract';
import { SettingsForm } from '../form/SettingsForm';
import { settingsChanges } from '../form/settingsEdit';
import { OvertimeSetting } from './OvertimeSetting';
import { PaidBreaksSetting } from './PaidBreaksSetting';
import {
  layBlocks,
  overtimeErrors,
  type PayrollValues,
  payrollValuesOf,
  type PremiumErrors,
  type StoredValues,
  toStored,
  validateFields,
} from './payrollValues';
import { ShiftPremiumSetting } from './ShiftPremiumSetting';

/** The rules by which hours become pay. */
export function PayrollSettings({ company, onSave, placement, ref, ...layout }: SettingsFormProps) {
  const alert = useAlert();
  const [opened] = useState(() => payrollValuesOf(company));
  const [values, setValues] = useState(opened);
  const [overtimeMarks, setOvertimeMarks] = useState(() => overtimeErrors());
  const [premiumMarks, setPremiumMarks] = useState<PremiumErrors>({});
  const change = (changes: Partial<PayrollValues>) => setValues((held) => ({ ...held, ...changes }));

  const passesChecks = (): boolean => {
    const overtime = overtimeErrors(values.overtimeSettings);
    setOvertimeMarks(overtime);
    if (overtime.cutOff || overtime.percentIncrease) {
      alert(t('company:incomplete_info'), t('company:complete_required_info'));
      return false;
    }
    const premiums = validateFields(values.shiftPremiums);
    setPremiumMarks(premiums);
    if (Object.keys(premiums).length === 0) return true;
    alert(t('common:incomplete'), t('errors:alt_wage_missing_wage'));
    return false;
  };
  const handOver = () => {
    const [before, after] = [toStored(opened, company.currencyCode), toStored(values, company.currencyCode)];
    const changes = (start: StoredValues) => {
      const plain = withoutUndefined(settingsChanges(start, after));
      const blocks = Object.entries(layBlocks(start, after)).filter(([block]) => block in plain);
      return { ...plain, ...Object.fromEntries(blocks) };
    };
    onSave({ opened: before, edited: after, opening: opened, changes });
  };
  useImperativeHandle(ref, () => ({
    hasUpdate: () => !deepEqual(opened, values),
    triggerUpdate: () => {
      if (passesChecks()) handOver();
    },
  }));

  const save = () => {
    if (!passesChecks()) return;
    handOver();
    trackAmplitude(AmplitudeEvents.configure_payroll, getPayrollSettingsParams(values, placement));
  };
  const first = (
    <>
      <OvertimeSetting
        overtimeSettings={values.overtimeSettings}
        cutOffError={overtimeMarks.cutOff}
        percentIncreaseError={overtimeMarks.percentIncrease}
        onChange={(overtimeSettings) => change({ overtimeSettings })}
      />
      <PaidBreaksSetting paidBreaks={values.paidBreaks} onChange={(paidBreaks) => change({ paidBreaks })} />
    </>
  );
  const second = (
    <>
      <ShiftPremiumSetting
        values={values}
        currencyCode={company.currencyCode}
        errors={premiumMarks}
        onChange={change}
        onErrorsChange={setPremiumMarks}
      />
      <CompanySetting
        title={t('company:split_overnight_shifts_title')}
        message={t('company:split_overnight_shifts_message')}
        active={values.splitOvernightShifts}
        onToggle={() => change({ splitOvernightShifts: !values.splitOvernightShifts })}
      />
    </>
  );
  return <SettingsForm {...layout} first={first} second={second} onSave={save} />;
}
