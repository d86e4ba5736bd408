import { StyleSheet, View } from 'react-native';
import { AppButton } from '@/components/buttons/AppButton';
import { useAlert } from '@/components/dialogs/alert';
import { EmptyText } from '@/components/feedback/emptyStates';
import { Spinner } from '@/components/feedback/Spinner';
import { SvgIds } from '@/components/icons/Icon';
import { InfoLabel } from '@/components/surfaces/labels';
import { FormEnd } from '@/components/sheets/FormSheet';
import { HORIZONTAL_PADDING, spacing } from '@/components/theme';
import { presentAlert } from '@/domain/platform/alerts';
import type { TimeOffPolicy, TimeOffRequest } from '@/domain/records/timeOff';
import { getAvailableBalance } from '@/domain/timeOff/balances';
import { hasValidDays } from '@/domain/timeOff/claims';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import {
  getArrival,
  getTimeOffBalances,
  getTimeOffPolicies,
  selectTimeOffPoliciesForActiveUser,
  selectTimeOffRequestsByUserByDate,
} from '@/store/selectors';
import { formStyles } from '../forms/formStyles';
import { useBalancesArrival } from '../balances/useBalancesArrival';
import { TimeOffRequestDateRangeLoader } from '../listeners/TimeOffRequestDateRangeLoader';
import { TimeOffPolicySelectList } from '../policies/TimeOffPolicySelect';
import { BalanceBox } from './BalanceBox';
import { RequestFields } from './RequestFields';
import { buildRequest, choosePolicy, findObstacle, findOrderError, isComplete, type Viewer } from './requestForm';

interface NewRequestProps {
  form: TimeOffRequest;
  change: (fields: Partial<TimeOffRequest>) => void;
  viewer: Viewer;
  isSending: boolean;
  onSubmit: (request: TimeOffRequest) => void;
}

/** First the choice of a policy, then the form. */
export function NewRequest(props: NewRequestProps) {
  const policies = useAppSelector(selectTimeOffPoliciesForActiveUser);
  const policy = useAppSelector((state) => getTimeOffPolicies(state).get(props.form.policy));
  // Without a connection, the empty text says so.
  const isAwaited = useAppSelector((state) => !state.timeOff.policiesLoaded && state.network.connected);
  if (policies.length === 0) {
    if (isAwaited) return <Spinner style={styles.empty} />;
    return <EmptyText svgId={SvgIds.timeOff} title={t('timeOff:empty_policies')} style={styles.empty} />;
  }
  if (policy) return <RequestForm {...props} policy={policy} />;
  return (
    <View style={styles.edgeToEdge}>
      <TimeOffPolicySelectList
        disableHeader
        policies={policies}
        onPolicyPress={(chosen) => props.change(choosePolicy(chosen))}
      />
    </View>
  );
}

function RequestForm({
  form,
  change,
  viewer,
  isSending,
  onSubmit,
  policy,
}: NewRequestProps & { policy: TimeOffPolicy }) {
  const alert = useAlert();
  const available = getAvailableBalance(useAppSelector(getTimeOffBalances), policy, form);
  const request = buildRequest(form, policy, viewer, available);
  const { submittedBy: userId, startDate, endDate, days } = request;
  const taken = useAppSelector((state) => selectTimeOffRequestsByUserByDate(state, { userId }));
  const others = [...new Set(days.flatMap((day) => taken[day] ?? []))];
  // What the form is checked against: else a day could be asked for twice, or leave that is used up.
  const balances = useBalancesArrival();
  const leave = useAppSelector((state) =>
    hasValidDays(request) ? getArrival(state, { start: startDate, end: endDate, records: 'leave', userId }) : 'arrived',
  );
  const isOffline = useAppSelector((state) => !state.network.connected);
  const isKnown = balances === 'arrived' && leave === 'arrived';
  // Once it is booked, a request no longer fits into the balance that it has lowered.
  const obstacle = isSending
    ? undefined
    : !isKnown && isOffline
      ? 'common:no_internet_connection'
      : balances === 'failed' || leave === 'failed'
        ? 'common:failed_to_load'
        : findObstacle(request, policy, available, others, viewer);

  const submit = () => {
    const error = findOrderError(request);
    if (error) presentAlert(alert, t(`errors:${error}_title`), t(`errors:${error}_message`), t);
    else onSubmit(request);
  };
  return (
    <View style={formStyles.column}>
      {hasValidDays(request) && <TimeOffRequestDateRangeLoader start={startDate} end={endDate} userId={userId} />}
      <RequestFields request={request} showsSubmitter={viewer.isAdmin} change={change} />
      {balances === 'arrived' && <BalanceBox request={request} available={available} />}
      {obstacle && (
        <View role="alert">
          <InfoLabel text={t(obstacle)} />
        </View>
      )}
      <FormEnd>
        <AppButton
          highlighted
          title={t('common:submit')}
          disabled={!isComplete(request) || !!obstacle || !isKnown}
          loading={isSending}
          onPress={submit}
        />
      </FormEnd>
    </View>
  );
}

const styles = StyleSheet.create({
  empty: { alignSelf: 'center', paddingVertical: spacing('xl') },
  edgeToEdge: { marginHorizontal: -HORIZONTAL_PADDING },
});
