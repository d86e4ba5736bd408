import { type ReactElement, use, useCallback, useEffect, useRef } from 'react';
import { type FlatList, type ListRenderItemInfo, StyleSheet, View } from 'react-native';
import type { SharedValue } from 'react-native-reanimated';
import { EmptyText } from '@/components/feedback/emptyStates';
import { useUpdatedRef } from '@/components/hooks/hooks';
import { AnimatedFlatList } from '@/components/scrolling/AnimatedFlatList';
import { ACTION_BUTTON_CONTAINER_SPACE, AppTheme } from '@/components/theme';
import type { DateKeys } from '@/domain/constants';
import type { WorkDay } from '@/domain/records/workDay';
import { type WorkDayOptionsOpeners, type WorkDayOptionsProps, withWorkDayOptions } from '@/features/workdays/views';
import { t } from '@/i18n';
import { LandscapeContext } from '../planner/WorkDayLandscapeList';
import { useRowRecords } from '../row/useRowRecords';
import { WorkDayItem } from '../row/WorkDayItem';
import { NightBefore } from './NightBefore';
import { RowPlaceholders } from './RowPlaceholders';
import { useFocusedRow } from './useFocusedRow';

/** What a planner gives to the list of a day. */
export interface DayListProps extends WorkDayOptionsProps {
  dateKey: DateKeys;
  currentDate: string;
  /** A page beside the one in view. */
  isInactive?: boolean;
  /** The room for the headers that lie over the list. */
  topOffset: number;
  scrollY: SharedValue<number>;
  ListEmptyComponent: ReactElement;
  hideJob?: boolean;
  /** The id of a work day to scroll to and highlight. */
  focusedWorkDay?: string;
  /** The list has scrolled to it. */
  onFocusWorkDay?: (id: string) => void;
  onTimeOffPress?: () => void;
  onTotalsPress: () => void;
}

interface WorkDayRowsProps extends DayListProps {
  /** Whose list it is; with neither, the company's. */
  userId?: string;
  jobId?: string;
  workDays: readonly WorkDay[];
  /** Nobody knows yet whether the day is empty. */
  isPending: boolean;
  hasFailed: boolean;
  header: ReactElement;
  onRefresh: () => void;
}

/** The work days of one day: a page of the narrow layout, or the card beside the totals in the wide one. */
export const WorkDayRows = withWorkDayOptions(function Rows(props: WorkDayRowsProps & WorkDayOptionsOpeners) {
  const { workDays, currentDate, isInactive, topOffset, focusedWorkDay } = props;
  const landscape = use(LandscapeContext);
  const list = useRef<FlatList>(null);
  useEffect(() => list.current?.scrollToOffset({ offset: 0, animated: false }), [currentDate, isInactive]);
  const onScrollToIndexFailed = useFocusedRow(list, {
    index: isInactive ? -1 : workDays.findIndex(({ id }) => id === focusedWorkDay),
    viewOffset: topOffset,
    onArrived: () => focusedWorkDay && props.onFocusWorkDay?.(focusedWorkDay),
  });
  const renderRow = useRenderRow(props, landscape !== null);

  const pending = props.hasFailed ? <EmptyText title={t('common:failed_to_load')} /> : <RowPlaceholders />;
  const empty = props.isPending ? (
    pending
  ) : (
    <>
      {props.ListEmptyComponent}
      <NightBefore {...props} />
    </>
  );
  return (
    <AnimatedFlatList
      ref={list}
      data={workDays}
      keyExtractor={getId}
      renderItem={renderRow}
      initialNumToRender={5}
      windowSize={isInactive ? 1 : 5}
      maxToRenderPerBatch={2}
      onScrollToIndexFailed={onScrollToIndexFailed}
      onRefresh={props.onRefresh}
      scrollY={isInactive ? undefined : props.scrollY}
      topOffset={topOffset}
      ListHeaderComponent={props.header}
      ListEmptyComponent={<View style={landscape && styles.card}>{empty}</View>}
      ListFooterComponent={landscape?.aside}
      ListFooterComponentStyle={landscape?.asideStyle}
      contentContainerStyle={[styles.content, landscape?.contentStyle ?? { paddingTop: topOffset }]}
    />
  );
});

const getId = ({ id }: WorkDay) => id;

function useRenderRow(props: WorkDayRowsProps & WorkDayOptionsOpeners, isCard: boolean) {
  const { workDays, hideJob, focusedWorkDay, onJobPress, openNotesModal, onWorkDayTasksPress } = props;
  const recordsOf = useRowRecords();
  const latest = useUpdatedRef(props);
  const openOptionsModal = useCallback(
    (workDay: WorkDay) => latest.current.openOptionsModal(workDay, latest.current.workDays),
    [latest],
  );
  const lastId = workDays.at(-1)?.id;

  return useCallback(
    ({ item: workDay, index }: ListRenderItemInfo<WorkDay>) => {
      const [firstItem, lastItem] = [index === 0, workDay.id === lastId];
      return (
        <View style={isCard && [styles.card, !firstItem && styles.joinedAbove, !lastItem && styles.joinedBelow]}>
          <WorkDayItem
            {...recordsOf(workDay)}
            {...{ hideJob, firstItem, lastItem }}
            {...{ openOptionsModal, openNotesModal, onWorkDayTasksPress, onJobPress }}
            highlight={workDay.id === focusedWorkDay}
            hideLastBorder={isCard}
          />
        </View>
      );
    },
    [
      recordsOf,
      hideJob,
      lastId,
      isCard,
      focusedWorkDay,
      openOptionsModal,
      openNotesModal,
      onWorkDayTasksPress,
      onJobPress,
    ],
  );
}

const styles = StyleSheet.create({
  content: { flexGrow: 1, paddingBottom: ACTION_BUTTON_CONTAINER_SPACE },
  card: { ...AppTheme.card, overflow: 'hidden' },
  joinedAbove: { borderTopStartRadius: 0, borderTopEndRadius: 0 },
  joinedBelow: { borderBottomStartRadius: 0, borderBottomEndRadius: 0 },
});
