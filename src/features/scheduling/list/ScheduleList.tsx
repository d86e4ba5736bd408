import { Fragment, memo, type ReactElement, useCallback } from 'react';
import { StyleSheet, View } from 'react-native';
import type { SharedValue } from 'react-native-reanimated';
import { EmptyText } from '@/components/feedback/emptyStates';
import { SvgIds } from '@/components/icons/Icon';
import { AnimatedFlatList } from '@/components/scrolling/AnimatedFlatList';
import { ACTION_BUTTON_CONTAINER_SPACE, AppTheme, colors } from '@/components/theme';
import type { DateKeys } from '@/domain/constants';
import type { Job } from '@/domain/records/job';
import type { Schedule } from '@/domain/records/schedule';
import { DateSwiper } from '@/features/calendar/views';
import { TimeOffPreview } from '@/features/time-off/views';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getJobs } from '@/store/selectors/getters';
import { makeUserCache } from '@/store/selectors/people';
import { getSchedules } from '@/store/selectors/schedules';
import { ScheduleItem, ScheduleItemPlaceholder } from './ScheduleItem';
import { useScheduleDay } from './useScheduleDay';

export interface ScheduleRowsProps {
  currentDate: string;
  userId?: string | null;
  jobId?: string | null;
  hideJob?: boolean;
  ListEmptyComponent?: ReactElement;
  onScheduleSelect?: (schedule: Schedule) => void;
  openInstructionsModal?: (schedule: Schedule) => void;
  onJobPress?: (job: Job) => void;
  onTimeOffPress?: () => void;
}

interface ScheduleListProps extends ScheduleRowsProps {
  /** A page beside the visible one. */
  isInactive?: boolean;
  /** The height of what lies over the top of the list. */
  topOffset?: number;
  scrollY?: SharedValue<number>;
}

type ScheduleSwiperProps = Omit<ScheduleListProps, 'currentDate' | 'isInactive'> & { dateKey: DateKeys };

/** The schedules of a date key's day, with the days before and after it a swipe away. */
export const ScheduleSwiper = ({ dateKey, ...list }: ScheduleSwiperProps) => (
  <DateSwiper
    dateKey={dateKey}
    renderItem={({ item, index }) => <ScheduleList {...list} currentDate={item} isInactive={index !== 1} />}
  />
);

const ScheduleList = memo(function ScheduleList({ isInactive, topOffset = 0, scrollY, ...props }: ScheduleListProps) {
  const { schedules, renderItem, header, empty, refresh } = useRows(props, isInactive);
  return (
    <AnimatedFlatList
      data={schedules}
      keyExtractor={idOf}
      renderItem={renderItem}
      ItemSeparatorComponent={Separator}
      ListHeaderComponent={header}
      ListEmptyComponent={empty}
      onRefresh={refresh}
      scrollY={isInactive ? undefined : scrollY}
      topOffset={topOffset}
      contentContainerStyle={[styles.content, { paddingTop: topOffset }]}
    />
  );
});

/** The same rows for a page that does the scrolling. */
export function ScheduleRows(props: ScheduleRowsProps) {
  const { schedules, renderItem, header, empty } = useRows(props);
  return (
    <>
      {header}
      {schedules.length === 0 && empty}
      {schedules.map((item, index) => (
        <Fragment key={item.id}>
          {index > 0 && <Separator />}
          {renderItem({ item })}
        </Fragment>
      ))}
    </>
  );
}

function useRows(props: ScheduleRowsProps, isInactive?: boolean) {
  const { currentDate, userId, jobId, hideJob, onScheduleSelect, openInstructionsModal, onJobPress } = props;
  const { status, refresh } = useScheduleDay(currentDate, isInactive);
  const schedules = useAppSelector((state) => getSchedules(state, { currentDate, userId, jobId }));
  const jobs = useAppSelector(getJobs);
  const userCache = useAppSelector(makeUserCache);
  const lastId = schedules.at(-1)?.id;

  const renderItem = useCallback(
    ({ item }: { item: Schedule }) => (
      <ScheduleItem
        {...{ userCache, hideJob, onJobPress }}
        schedule={item}
        job={jobs[item.jobId]}
        lastItem={item.id === lastId}
        onPress={onScheduleSelect}
        onInstructionsPress={openInstructionsModal}
      />
    ),
    [userCache, hideJob, onJobPress, jobs, lastId, onScheduleSelect, openInstructionsModal],
  );
  const header = (
    <TimeOffPreview
      date={currentDate}
      userId={userId ?? undefined}
      onPress={props.onTimeOffPress}
      style={AppTheme.timeOffPreviewListHeader}
    />
  );
  const empty = {
    loading: <Placeholders />,
    failed: <EmptyText svgId={SvgIds.schedules} title={t('common:failed_to_load')} />,
    ready: props.ListEmptyComponent,
  }[status];
  return { schedules, renderItem, header, empty, refresh };
}

const idOf = ({ id }: Schedule) => id;

const Separator = () => <View style={styles.separator} />;

const Placeholders = () => (
  <View>
    <ScheduleItemPlaceholder />
    <Separator />
    <ScheduleItemPlaceholder />
  </View>
);

const styles = StyleSheet.create({
  content: { flexGrow: 1, paddingBottom: ACTION_BUTTON_CONTAINER_SPACE },
  separator: {
    ...AppTheme.borderLightTop,
    ...AppTheme.borderLightBottom,
    height: 17,
    backgroundColor: colors.lightGrey,
  },
});
