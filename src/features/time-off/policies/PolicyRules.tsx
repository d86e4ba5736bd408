import { useRef, useState } from 'react';
import { View } from 'react-native';
import { HelpModal, type HelpModalHandle, HelpWrapper } from '@/components/dialogs/HelpModal';
import { SvgIds } from '@/components/icons/Icon';
import { CheckboxLabel } from '@/components/inputs/Checkbox';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { Text } from '@/components/text/Text';
import { AppTheme } from '@/components/theme';
import { addDays, dayOfMonth, toDay, yearOf } from '@/domain/dates/dates';
import { localizedMoment } from '@/domain/dates/localizedDates';
import { yearEndIn } from '@/domain/timeOff/balances';
import { AppDateInput } from '@/features/calendar/views';
import { EmployeeSelect, EmployeeSelectButton } from '@/features/employees/views';
import { t } from '@/i18n';
import { formStyles } from '../forms/formStyles';
import type { TimeOffPolicyState } from './policyForm';

interface RuleProps {
  form: TimeOffPolicyState;
  change: (fields: Partial<TimeOffPolicyState>) => void;
}

type Option =
  | 'balance_accrues_monthly'
  | 'balance_rolls_over'
  | 'allow_negative_balance'
  | 'modified_year_end'
  | 'requires_approval'
  | 'allow_partial_day';

/** How much leave a policy gives, to whom and on what terms; each rule with its help. */
export function PolicyRules({ form, change }: RuleProps) {
  const help = useRef<HelpModalHandle>(null);
  const box = (title: string, message: string, active: boolean, toggled: Partial<TimeOffPolicyState>) => (
    <HelpWrapper title={title} message={message} helpModalRef={help}>
      <CheckboxLabel label={title} active={active} onPress={() => change(toggled)} />
    </HelpWrapper>
  );
  const option = (name: Option, active: boolean, toggled: Partial<TimeOffPolicyState>) =>
    box(t(`timeOff:${name}`), t(`timeOff:${name}_info`), active, toggled);
  const { accrues, balanceRollsOver, allowNegativeBalance, modifiedYearEnd } = form;
  const { assignedEmployees, requiresApproval, allowPartialDay } = form;

  return (
    <>
      <View style={formStyles.rule} />
      <HelpWrapper title={t('timeOff:yearly_balance')} message={t('timeOff:yearly_balance_info')} helpModalRef={help}>
        <ModalTextInput
          numberInput={form.timeUnit === 'hours' ? 'hours' : true}
          svgId={SvgIds.calendar}
          placeholder={t('timeOff:yearly_balance')}
          value={form.balance}
          onChangeText={(balance) => change({ balance })}
        />
      </HelpWrapper>
      {option('balance_accrues_monthly', accrues === 'monthly', { accrues: accrues ? null : 'monthly' })}
      {option('balance_rolls_over', balanceRollsOver, { balanceRollsOver: !balanceRollsOver })}
      {option('allow_negative_balance', allowNegativeBalance, { allowNegativeBalance: !allowNegativeBalance })}
      {option('modified_year_end', modifiedYearEnd, { modifiedYearEnd: !modifiedYearEnd, yearEnd: null })}
      {modifiedYearEnd && <YearEnd form={form} change={change} />}
      <View style={formStyles.rule} />
      {box(t('common:assign_employees'), t('timeOff:no_assigned_employees_info'), !!assignedEmployees, {
        assignedEmployees: assignedEmployees ? null : [],
      })}
      {assignedEmployees && <Assigned ids={assignedEmployees} onChange={(ids) => change({ assignedEmployees: ids })} />}
      <View style={formStyles.rule} />
      {option('requires_approval', requiresApproval, { requiresApproval: !requiresApproval })}
      {form.timeUnit === 'days' && (
        <>
          <View style={formStyles.rule} />
          {option('allow_partial_day', allowPartialDay, { allowPartialDay: !allowPartialDay })}
        </>
      )}
      <HelpModal ref={help} />
    </>
  );
}

function YearEnd({ form, change }: RuleProps) {
  const end = yearEndIn(yearOf(toDay()), form.yearEnd);
  const [first, last] = [addDays(end, 1), end].map((day) => localizedMoment(day).format('MMM Do'));
  return (
    <>
      <AppDateInput
        formatted
        title={t('timeOff:policy_year_end')}
        date={end}
        // The field itself writes English dates, which some callers store.
        renderInput={(field) => <ModalTextInput {...field} svgId={SvgIds.calendar} value={last} />}
        onChangeDate={(day) =>
          change({ modifiedYearEnd: true, yearEnd: { month: Number(day.slice(5, 7)), day: dayOfMonth(day) } })
        }
      />
      <Text style={AppTheme.textSmallMeta}>{`Fiscal year: ${first} to ${last}`}</Text>
    </>
  );
}

function Assigned({ ids, onChange }: { ids: string[]; onChange: (ids: string[]) => void }) {
  const [picking, setPicking] = useState(false);
  return (
    <>
      <EmployeeSelectButton
        inline
        ids={ids}
        active={picking}
        placeholder={t('common:assigned_employees')}
        onPress={() => setPicking(true)}
      />
      <EmployeeSelect
        showOwner
        visible={picking}
        selectedIds={ids}
        onSelect={onChange}
        onRequestClose={() => setPicking(false)}
      />
    </>
  );
}
