import { type RouteProp, useRoute } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { EmptyText } from '@/components/feedback/emptyStates';
import { Spinner } from '@/components/feedback/Spinner';
import { useToast } from '@/components/feedback/toast';
import { SvgIds } from '@/components/icons/Icon';
import { Avatar } from '@/components/people/Avatar';
import { ScrollView } from '@/components/scrolling/ScrollView';
import { Text } from '@/components/text/Text';
import { AppTheme, avatarSize, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import type { TimeOffBalanceHistoryEntry } from '@/domain/records/timeOff';
import { deviceNumber } from '@/domain/utils/format';
import { t } from '@/i18n';
import type { Routes } from '@/services/navigation/routes';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getCompany, getTimeOffPolicies, getUser } from '@/store/selectors';
import { listenToTimeOffPolicies } from '../listeners/policies';
import { loadBalanceHistory } from '../operations/balances';
import { formatDays } from '../requestTexts';

const REASONS: Record<TimeOffBalanceHistoryEntry['type'], string> = {
  grant: 'Manually Granted',
  request: 'Requested',
  'request-deleted': 'Request Deleted',
  'request-denied': 'Request Denied',
};

/** Every change of one member's balance under one policy, newest first. */
export function TimeOffBalanceHistoryScreen() {
  const { policy: policyId = '', user: userId = '' } = useRoute<RouteProp<Routes, 'balance-history'>>().params ?? {};
  const { webLayout } = useDimensions();
  const { bottom } = useSafeAreaInsets();
  const user = useAppSelector((state) => getUser(state, { userId }));
  const policy = useAppSelector((state) => getTimeOffPolicies(state).get(policyId));
  const entries = useHistory(policyId, userId);
  const dispatch = useAppDispatch();
  // Opened by its address, it has no time-off screen under it that loads them.
  useEffect(() => dispatch(listenToTimeOffPolicies()), [dispatch]);
  return (
    <ScrollView
      tabIndex={0}
      style={webLayout ? AppTheme.screenContainer : AppTheme.container}
      contentContainerStyle={webLayout ? styles.page : { paddingBottom: bottom }}
    >
      <View style={webLayout && [AppTheme.card, AppTheme.sectionContainer]}>
        <View style={[AppTheme.section, styles.header]}>
          {policy && (
            <Text role="heading" style={AppTheme.titleExtraLarge}>
              {policy.name}
            </Text>
          )}
          <View style={styles.member}>
            <Avatar user={user} size={avatarSize('sm')} />
            <Text style={[AppTheme.subtitleMedium, AppTheme.flex]}>{user?.name ?? 'User'}</Text>
          </View>
        </View>
        {!entries ? (
          <Spinner style={styles.waiting} />
        ) : entries.length === 0 ? (
          <EmptyText svgId={SvgIds.timeOff} title={t('timeOff:empty_balance_history')} style={styles.waiting} />
        ) : (
          <>
            <View style={[AppTheme.rowBetween, AppTheme.sectionSmall]}>
              <Text style={AppTheme.inputHeader}>Reason</Text>
              <Text style={AppTheme.inputHeader}>Balance Change</Text>
            </View>
            <View role="list">
              {entries.map((entry) => (
                <Entry key={entry.id} {...entry} />
              ))}
            </View>
          </>
        )}
      </View>
    </ScrollView>
  );
}

const Entry = ({ type, startDate, endDate, datePeriod, balance }: TimeOffBalanceHistoryEntry) => (
  <View role="listitem" style={[AppTheme.rowBetween, AppTheme.sectionSmall, AppTheme.borderLightTop]}>
    <View style={AppTheme.flex}>
      <Text style={AppTheme.subtitleMedium}>{REASONS[type]}</Text>
      <Text style={AppTheme.textSmallMeta}>
        {startDate ? formatDays({ start: startDate, end: endDate ?? '' }, 'll') : datePeriod}
      </Text>
    </View>
    <Text style={styles.amount}>
      {(balance > 0 ? '+' : balance < 0 ? '-' : '') + deviceNumber.format(Math.abs(balance))}
    </Text>
  </View>
);

/** Nothing while it loads. */
function useHistory(policyId: string, userId: string) {
  const { pin } = useAppSelector(getCompany);
  const { show } = useToast();
  const [entries, setEntries] = useState<TimeOffBalanceHistoryEntry[]>();
  useEffect(() => {
    let isCurrent = true;
    const load = async () => {
      const loaded = policyId && userId ? await loadBalanceHistory(pin, policyId, userId).catch(() => null) : null;
      if (!isCurrent) return;
      setEntries(loaded ?? []);
      if (!loaded) show(t('errors:connection_issue'));
    };
    void load();
    return () => {
      isCurrent = false;
      setEntries(undefined);
    };
  }, [pin, policyId, userId, show]);
  return entries;
}

const styles = StyleSheet.create({
  page: { padding: spacing('xl') },
  header: { gap: spacing('sm') },
  member: { ...AppTheme.row, gap: spacing('sm') },
  waiting: { alignSelf: 'center', margin: spacing('xl') },
  amount: { ...AppTheme.subtitleLarge, writingDirection: 'ltr' },
});
