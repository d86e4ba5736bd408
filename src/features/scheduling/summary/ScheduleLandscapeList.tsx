import { type ScrollViewProps, StyleSheet, View } from 'react-native';
import { EmptyText } from '@/components/feedback/emptyStates';
import { SvgIds } from '@/components/icons/Icon';
import { useIsTabRoute } from '@/components/screen/useIsTabRoute';
import { ScrollView } from '@/components/scrolling/ScrollView';
import { ACTION_BUTTON_CONTAINER_SPACE, AppTheme, spacing, TAB_BAR_HEIGHT } from '@/components/theme';
import type { Employee } from '@/domain/records/people';
import { t } from '@/i18n';
import { ScheduleRows, type ScheduleRowsProps } from '../list/ScheduleList';
import { ScheduleSummary } from './ScheduleSummary';

interface ScheduleLandscapeListProps extends Omit<ScheduleRowsProps, 'ListEmptyComponent'> {
  /** The timeline's. */
  width: number;
  /** The window's. */
  height: number;
  /** The height of what lies over the top of the page. */
  topOffset?: number;
  onScroll?: ScrollViewProps['onScroll'];
  onEmployeeSelect?: (employee: Employee) => void;
}

/** The wide layout of a day's schedules: their list beside their timeline. */
export function ScheduleLandscapeList(props: ScheduleLandscapeListProps) {
  const { width, height, topOffset = 0, onScroll, onEmployeeSelect, ...rows } = props;
  const { currentDate, userId, jobId, onScheduleSelect } = rows;
  const tabBarHeight = useIsTabRoute() ? TAB_BAR_HEIGHT : 0;
  return (
    <ScrollView
      onScroll={onScroll}
      scrollEventThrottle={16}
      style={AppTheme.screenContainer}
      contentContainerStyle={[styles.page, { paddingTop: topOffset + EDGE }]}
    >
      <View style={[styles.card, AppTheme.flex]}>
        <ScheduleRows
          {...rows}
          ListEmptyComponent={<EmptyText svgId={SvgIds.schedules} title={t('timeSheet:no_schedule_on_day')} />}
        />
      </View>
      <View style={[styles.card, { width, height: height - topOffset - tabBarHeight - 2 * EDGE }]}>
        <ScheduleSummary
          disableEmptyPlaceholder
          date={currentDate}
          {...{ userId, jobId, width, onScheduleSelect, onEmployeeSelect }}
        />
      </View>
    </ScrollView>
  );
}

const EDGE = spacing('xl');

const styles = StyleSheet.create({
  page: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: EDGE,
    paddingHorizontal: EDGE,
    paddingBottom: ACTION_BUTTON_CONTAINER_SPACE,
  },
  card: { ...AppTheme.card, overflow: 'hidden' },
});
