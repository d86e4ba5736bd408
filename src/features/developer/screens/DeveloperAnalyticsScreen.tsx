/*
 * Shows the usage records of the store as a list that can be ordered, searched and refreshed. The
 * records are fetched when the store has none; listUsage then turns them and the search text into
 * the lists and the active count. A press on a row sets the chosen company, which opens a modal to
 * view the app as that company or to go to its details.
 */
import { useEffect, useMemo, useRef, useState } from 'react';
import { type FlatList, Platform, StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { EmptyText } from '@/components/feedback/emptyStates';
import { Spinner } from '@/components/feedback/Spinner';
import { SearchBar } from '@/components/inputs/SearchBar';
import { CardList } from '@/components/scrolling/CardList';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { t } from '@/i18n';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import type { CompanyAnalytic } from '@/store/actions/analytics';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { explain } from '../failures';
import { fetchAnalytics, setCurrentAnalytic } from '../operations/analytics';
import { viewAsCompany } from '../operations/companies';
import { listUsage, type UsageOrder } from '../usage';
import { AnalyticItem } from './analytics/AnalyticItem';
import { AnalyticsOptionsModal } from './analytics/AnalyticsOptionsModal';
import { OrderTabs } from './analytics/OrderTabs';

/** How all companies use the app. */
export function DeveloperAnalyticsScreen() {
  const dispatch = useAppDispatch();
  const { webLayout } = useDimensions();
  const { navigate } = useAppNavigation();
  const data = useAppSelector((state) => state.analytics.data);
  const loading = useAppSelector((state) => state.analytics.loading);
  const error = useAppSelector((state) => state.analytics.error);
  const [order, setOrder] = useState<UsageOrder>('new');
  const [typed, setTyped] = useState('');
  // The text the lists are filtered by. It follows the typed text only when the field loses focus,
  // so the whole list is not worked out again at each key.
  const [search, setSearch] = useState('');
  // Also decides whether the modal is open: undefined means closed.
  const [chosen, setChosen] = useState<CompanyAnalytic>();
  const list = useRef<FlatList>(null);
  // One call gives a list for each order, so a change of tab only picks another one and computes
  // nothing.
  const { lists, activeCount } = useMemo(() => listUsage(data ?? [], search), [data, search]);

  const refresh = () => void dispatch(fetchAnalytics());
  // Runs again only when data changes, so a failure that leaves data as it was is not retried in a
  // loop. Records already in the store are shown without a new fetch.
  useEffect(() => {
    if (!data) void dispatch(fetchAnalytics());
  }, [dispatch, data]);

  const changeOrder = (next: UsageOrder) => {
    setOrder(next);
    // The list component stays mounted when its data changes, so without this the new order would
    // open at the old scroll position.
    list.current?.scrollToOffset({ offset: 0, animated: false });
  };
  // The record goes into the store before the navigation, because the detail screen reads it from
  // there and not from the id in the route.
  const showDetails = (analytic: CompanyAnalytic) => {
    dispatch(setCurrentAnalytic(analytic));
    navigate('analytics-detail', { id: analytic.pin });
  };

  // Data is looked at first: once there are records, an empty list means that the search matched
  // nothing, even if an error is also set. With neither data nor an error, the first load is taken
  // to be under way.
  const empty = data ? (
    <EmptyText title={t('common:no_results')} />
  ) : error ? (
    <EmptyText title={explain(error, t('common:failed_to_load'))} />
  ) : (
    <Spinner size="large" style={styles.spinner} />
  );
  return (
    <View style={AppTheme.container}>
      <View style={[AppTheme.section, AppTheme.borderLightBottom, styles.filters, webLayout && styles.wide]}>
        <OrderTabs order={order} onChange={changeOrder} />
        <SearchBar
          hideCancel
          t={t}
          value={typed}
          onChangeText={setTyped}
          onBlur={() => setSearch(typed)}
          style={webLayout && styles.search}
        />
      </View>
      <CardList
        ref={list}
        data={lists[order]}
        keyExtractor={({ pin }) => pin}
        renderItem={({ item }) => <AnalyticItem analytic={item} onPress={setChosen} />}
        onRefresh={refresh}
        ListEmptyComponent={empty}
        ListHeaderComponent={
          <View style={[AppTheme.section, AppTheme.row, AppTheme.borderLightBottom, styles.header]}>
            <Text role="heading" style={[AppTheme.titleLarge, AppTheme.flex]}>
              Users
            </Text>
            <Text style={AppTheme.textMeta}>Active {activeCount}</Text>
            {/* A browser's list cannot be pulled. */}
            {Platform.OS === 'web' && <ButtonSmall lightStyle label="Refresh" loading={loading} onPress={refresh} />}
          </View>
        }
      />
      <AnalyticsOptionsModal
        analytic={chosen}
        visible={chosen !== undefined}
        onRequestClose={() => setChosen(undefined)}
        onViewAs={({ owner }) => dispatch(viewAsCompany(owner))}
        onNavigateSingle={showDetails}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  filters: { gap: spacing('md') },
  wide: { ...AppTheme.row, gap: spacing('xl'), paddingHorizontal: spacing('xl') },
  search: { width: 360 },
  header: { gap: spacing('md') },
  spinner: { alignSelf: 'center', margin: spacing('xxl') },
});
