import { type NavigationProp, type RouteProp, useNavigation, useRoute } from '@react-navigation/native';
import { useEffect, useReducer, useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { useSharedValue } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { Screen } from '@/components/drawer/Screen';
import { Spinner } from '@/components/feedback/Spinner';
import { useOnChange } from '@/components/hooks/hooks';
import { useSheet } from '@/components/hooks/useSheet';
import { SvgIds } from '@/components/icons/Icon';
import { ActionButton } from '@/components/screen/ActionButton';
import { ActionButtonContainer } from '@/components/screen/ActionButtonContainer';
import { ACTION_BUTTON_CONTAINER_SPACE, AppTheme, spacing } from '@/components/theme';
import { isRTL } from '@/components/theme/direction';
import { useDimensions } from '@/components/theme/useDimensions';
import type { TimeOffPolicy, TimeOffRequest } from '@/domain/records/timeOff';
import { t } from '@/i18n';
import type { Stop } from '@/services/listeners/listenersManager';
import type { Routes } from '@/services/navigation/routes';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import type { AppThunk } from '@/store/dispatch';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { isAdmin, selectTimeOffPolicies } from '@/store/selectors';
import { TimeOffBalanceList } from '../balances/TimeOffBalanceList';
import { listenToTimeOffBalances } from '../listeners/balances';
import { listenToTimeOffPolicies } from '../listeners/policies';
import { useTimeOffRequestLoading } from '../listeners/useTimeOffRequestLoading';
import { TimeOffPolicyList } from '../policies/TimeOffPolicyList';
import { TimeOffPolicyManagerModal } from '../policies/TimeOffPolicyManager';
import { TimeOffRequestList } from '../requests/TimeOffRequestList';
import { TimeOffRequestManagerModal } from '../requests/TimeOffRequestManager';
import { TimeOffTimeline } from '../timeline/TimeOffTimeline';
import { FilterChips } from './timeOff/FilterChips';
import { type Filter, isValidScreenFilter, readRange } from './timeOff/parameters';

/** Leave as a timeline, as requests and as balances, and for admins its policies. */
export function TimeOffScreen() {
  const navigation = useNavigation<NavigationProp<Routes, 'time-off'>>();
  const { navigate } = useAppNavigation();
  const { params } = useRoute<RouteProp<Routes, 'time-off'>>();
  const { filter: asked, start, end, date } = params ?? {};
  const { webLayout } = useDimensions();
  const { bottom } = useSafeAreaInsets();
  const scrollY = useSharedValue(0);
  const admin = useAppSelector(isAdmin);
  const hasPolicies = useAppSelector((state) => selectTimeOffPolicies(state).length > 0);
  const knowsPolicies = useAppSelector((state) => state.timeOff.policiesLoaded) || hasPolicies;

  const refreshPolicies = useListener(listenToTimeOffPolicies);
  const refreshBalances = useListener(listenToTimeOffBalances);
  const { loadTimeOffRequests, loaded } = useTimeOffRequestLoading();
  const policyEditor = useSheet<TimeOffPolicy | undefined>();
  const requestEditor = useSheet<TimeOffRequest | undefined>();

  const [chosen, setChosen] = useState(asked);
  const filter = isValidScreenFilter(chosen, admin) ? chosen : 'timeline';
  // The next list begins at its top, with the floating button in sight.
  useOnChange(filter, () => scrollY.set(0));
  useOnChange(asked, () => isValidScreenFilter(asked, admin) && setChosen(asked));
  // The tab stays mounted, and whoever asks for days wants to see them, also when they are the same as before.
  const [opened, setOpened] = useState({ params, count: 0 });
  if (params !== opened.params) {
    setOpened({ params, count: opened.count + (asked ? 0 : 1) });
    if (!asked && (start || date)) setChosen('timeline');
  }
  const handleChangeFilter = (next: Filter) => {
    navigation.setParams({ filter: next });
    setChosen(next);
  };

  const addRequest = () => {
    setChosen('requests');
    requestEditor.open(undefined);
  };
  const chooseAction = () => {
    if (filter === 'policies')
      return { title: t('common:add_policy'), svgId: SvgIds.plus, onPress: () => policyEditor.open(undefined) };
    if (admin && knowsPolicies && !hasPolicies) {
      return {
        title: t('timeOff:go_to_policies'),
        svgId: isRTL ? SvgIds.arrowLeft : SvgIds.arrowRight,
        helpText: t('timeOff:create_first_policy'),
        onPress: () => setChosen('policies'),
      };
    }
    return filter === 'balance' ? null : { title: t('common:new_request'), svgId: SvgIds.plus, onPress: addRequest };
  };
  const action = chooseAction();

  const insets = !webLayout && { paddingBottom: ACTION_BUTTON_CONTAINER_SPACE + bottom };
  const list = { scrollY, contentContainerStyle: [AppTheme.flexGrow, insets] };
  return (
    <Screen
      title={t('common:time_off')}
      style={webLayout ? [AppTheme.screenContainer, styles.page] : AppTheme.container}
    >
      <View style={AppTheme.row}>
        {webLayout && (
          <View style={styles.side}>
            {action && <ButtonSmall bigPadding label={action.title} svgId={action.svgId} onPress={action.onPress} />}
          </View>
        )}
        <FilterChips filter={filter} onChange={handleChangeFilter} />
        {webLayout && <View style={AppTheme.flex} />}
      </View>
      <View style={[styles.body, webLayout && AppTheme.card, webLayout && Platform.OS === 'web' && styles.card]}>
        {filter === 'timeline' && (
          <TimeOffTimeline
            key={opened.count}
            initialDateRange={readRange(start, end)}
            initialDate={date}
            onRequestPress={requestEditor.open}
            contentStyle={insets}
          />
        )}
        {filter === 'requests' && (
          <TimeOffRequestList
            {...list}
            loaded={loaded}
            loadMore={loadTimeOffRequests}
            onRefresh={loadTimeOffRequests}
            onRequestPress={requestEditor.open}
          />
        )}
        {(filter === 'balance' || filter === 'policies') && !knowsPolicies && <Spinner style={styles.spinner} />}
        {filter === 'balance' && knowsPolicies && (
          <TimeOffBalanceList
            {...list}
            onRefresh={refreshBalances}
            viewBalanceHistory={(policy, user) => navigate('balance-history', { policy, user })}
          />
        )}
        {filter === 'policies' && knowsPolicies && (
          <TimeOffPolicyList {...list} onRefresh={refreshPolicies} onPolicyPress={policyEditor.open} />
        )}
      </View>
      {!webLayout && action && (
        <ActionButtonContainer scrollY={scrollY}>
          <ActionButton {...action} />
        </ActionButtonContainer>
      )}
      <TimeOffPolicyManagerModal {...policyEditor.modal} policy={policyEditor.subject} />
      <TimeOffRequestManagerModal {...requestEditor.modal} request={requestEditor.subject} />
    </Screen>
  );
}

/** Listens while the screen is mounted, and anew when the answer is called or the user's role changes. */
function useListener(listen: () => AppThunk<Stop>): () => void {
  const dispatch = useAppDispatch();
  const admin = useAppSelector(isAdmin);
  const [round, restart] = useReducer((count: number) => count + 1, 0);
  useEffect(() => dispatch(listen()), [dispatch, listen, admin, round]);
  return restart;
}

const styles = StyleSheet.create({
  page: { padding: spacing('xl'), paddingTop: spacing('md') },
  side: { flex: 1, minWidth: 160, alignItems: 'flex-start' },
  spinner: { alignSelf: 'center', margin: spacing('xl') },
  body: { flex: 1, overflow: 'hidden' },
  // As high as its rows, as far as there is room. Phones would give it no height at all.
  card: { flexGrow: 0, flexBasis: 'auto' },
});
