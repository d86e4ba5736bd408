import { useCallback, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { TimeOffBalancePreview } from '@/components/icons/illustrations/listPreviews';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { IconButton } from '@/components/buttons/IconButton';
import { EmptyText } from '@/components/feedback/emptyStates';
import { useToday } from '@/components/hooks/clock';
import { useOnChange } from '@/components/hooks/hooks';
import { useSheet } from '@/components/hooks/useSheet';
import { SvgIds } from '@/components/icons/Icon';
import { CheckboxLabel } from '@/components/inputs/Checkbox';
import { AnimatedFlatList } from '@/components/scrolling/AnimatedFlatList';
import { Text } from '@/components/text/Text';
import { AppTheme, HORIZONTAL_PADDING, iconSize, spacing } from '@/components/theme';
import { yearOf } from '@/domain/dates/dates';
import type { TimeOffPolicy } from '@/domain/records/timeOff';
import { getPolicyPeriod } from '@/domain/timeOff/balances';
import { EmptyListTutorial, HowItWorksButton } from '@/features/onboarding/views';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import {
  activeEmployeesWithOwner,
  getCompany,
  isAdmin,
  selectActiveUserEmployee,
  selectTimeOffPoliciesForActiveUser,
} from '@/store/selectors';
import type { ListProps } from '../forms/listProps';
import { updateBalances } from '../operations/balances';
import { TimeOffPolicySelect } from '../policies/TimeOffPolicySelect';
import { TimeOffVideos } from '../videos';
import { BalanceRow } from './BalanceRow';
import { PeriodSelect, TimeOffBalanceSelectorModal } from './dialogs';
import { useBalancesArrival } from './useBalancesArrival';
import { formatPeriod, moveIntoYear } from './periods';

interface TimeOffBalanceListProps extends ListProps {
  viewBalanceHistory: (policyId: string, userId: string) => void;
}

/** What the dialog was opened for, whatever other admins change meanwhile. */
interface Adjustment {
  policy: TimeOffPolicy;
  userIds: readonly string[];
}

/** What is left of one policy in one of its years: of everybody for admins, who can adjust it, else the user's own. */
export function TimeOffBalanceList({ viewBalanceHistory, ...list }: TimeOffBalanceListProps) {
  const { pin } = useAppSelector(getCompany);
  const admin = useAppSelector(isAdmin);
  const everybody = useAppSelector(activeEmployeesWithOwner);
  const self = useAppSelector(selectActiveUserEmployee);
  const policies = useAppSelector(selectTimeOffPoliciesForActiveUser);
  const [chosenId, setChosenId] = useState(policies[0]?.id);
  const today = useToday();
  const [chosenYear, setChosenYear] = useState<number>();
  const [ticked, setTicked] = useState<readonly string[]>([]);
  const hasFailed = useBalancesArrival() === 'failed';
  const period = useSheet();
  const adjustment = useSheet<Adjustment>();
  const adjusted = adjustment.subject;

  const policy = policies.find(({ id }) => id === chosenId) ?? policies[0];
  // The first one stays chosen when others come before it. Who was ticked for one that is gone is not meant for the next.
  useOnChange(policy?.id, (id) => {
    if (id === chosenId) return;
    setChosenId(id);
    setTicked([]);
  });
  const chosenDay = chosenYear ? moveIntoYear(today, chosenYear) : today;
  const { end } = getPolicyPeriod(chosenDay, policy?.yearEnd ?? null);
  // A year that is over stands as it ended.
  const day = end < today ? end : chosenDay;
  const members = admin ? everybody : self ? [self] : [];
  // Somebody who was ticked may have been laid off since.
  const selected = members.map(({ id }) => id).filter((id) => ticked.includes(id));
  const allSelected = selected.length === members.length;
  const historyOf = admin ? selected.length === 1 && selected[0] : self?.id;
  const video = admin ? TimeOffVideos.BALANCES_ADMIN : TimeOffVideos.BALANCES_EMPLOYEE;
  const toggle = useCallback(
    (userId: string) =>
      setTicked((ids) => (ids.includes(userId) ? ids.filter((id) => id !== userId) : [...ids, userId])),
    [],
  );

  const adjust = async ({ policy: { id: policyId }, userIds }: Adjustment, amount: number, grantId: string) => {
    await updateBalances(pin, userIds, policyId, amount, day, grantId);
    setTicked((ids) => ids.filter((id) => !userIds.includes(id)));
  };

  // Above the list, so that its buttons stay in sight while people are ticked.
  const header = policy && (
    <View style={styles.header}>
      <View style={styles.choices}>
        <TimeOffPolicySelect
          selectedPolicyId={policy.id}
          onPolicyPress={({ id }) => setChosenId(id)}
          inputStyle={styles.policy}
        />
        <ButtonSmall
          lightStyle
          svgId={SvgIds.calendar}
          label={formatPeriod(day, policy)}
          onPress={() => period.open()}
        />
      </View>
      {admin ? (
        <View style={styles.bar}>
          <CheckboxLabel
            label="Select All"
            active={allSelected}
            onPress={() => setTicked(allSelected ? [] : members.map(({ id }) => id))}
            style={AppTheme.flex}
          />
          {!!historyOf && (
            <IconButton
              lightStyle
              icon={SvgIds.history}
              size={iconSize('sm')}
              accessibilityLabel={t('common:history')}
              onPress={() => viewBalanceHistory(policy.id, historyOf)}
            />
          )}
          {selected.length > 0 ? (
            <ButtonSmall
              svgId={SvgIds.plusMinus}
              label={t(`timeOff:adjust_${policy.timeUnit}`)}
              onPress={() => adjustment.open({ policy, userIds: selected })}
            />
          ) : (
            <Text style={AppTheme.inputHeader}>{t(`common:${policy.timeUnit}`)}</Text>
          )}
        </View>
      ) : (
        <View style={styles.bar}>
          {!!historyOf && (
            <ButtonSmall
              lightStyle
              svgId={SvgIds.history}
              label={t('common:history')}
              onPress={() => viewBalanceHistory(policy.id, historyOf)}
            />
          )}
        </View>
      )}
    </View>
  );

  return (
    <>
      {header}
      <AnimatedFlatList
        {...list}
        data={policy && !hasFailed ? members : []}
        renderItem={({ item }) =>
          policy ? (
            <BalanceRow
              member={item}
              policy={policy}
              day={day}
              selected={ticked.includes(item.id)}
              onToggle={admin ? toggle : undefined}
            />
          ) : null
        }
        ListEmptyComponent={
          hasFailed ? (
            <EmptyText svgId={SvgIds.timeOff} title={t('common:failed_to_load')} />
          ) : (
            <EmptyListTutorial
              title={t('common:balances')}
              message={t('timeOff:empty_balance_list')}
              image={TimeOffBalancePreview}
              heightRatio={0.7288817377312953}
              video={video}
            />
          )
        }
        ListFooterComponent={policy && members.length > 0 ? <HowItWorksButton video={video} /> : null}
      />
      <PeriodSelect
        {...period.modal}
        year={yearOf(chosenDay)}
        formatPeriod={(year) => formatPeriod(moveIntoYear(today, year), policy)}
        onYearSelect={(year) => {
          setChosenYear(year);
          period.modal.onRequestClose();
        }}
      />
      {adjusted && (
        <TimeOffBalanceSelectorModal
          {...adjustment.modal}
          timeUnit={adjusted.policy.timeUnit}
          onConfirm={(amount, grantId) => adjust(adjusted, amount, grantId)}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  header: { ...AppTheme.borderLightBottom, paddingHorizontal: HORIZONTAL_PADDING, paddingTop: spacing('sm') },
  choices: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end', gap: spacing('md') },
  policy: { flex: 1, minWidth: 200, maxWidth: 360 },
  bar: { ...AppTheme.row, gap: spacing('sm'), minHeight: 60 },
});
