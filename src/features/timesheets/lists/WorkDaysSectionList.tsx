import { type ReactElement, useCallback } from 'react';
import { SectionList, type SectionListRenderItemInfo, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { EmptyText } from '@/components/feedback/emptyStates';
import { useUpdatedRef } from '@/components/hooks/hooks';
import { SvgIds } from '@/components/icons/Icon';
import { Text } from '@/components/text/Text';
import { AppTheme, colors } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { FLAT_LIST_WINDOW_SIZE } from '@/domain/constants';
import { localizedMoment } from '@/domain/dates/localizedDates';
import type { WorkDay } from '@/domain/records/workDay';
import type { WorkDaySection } from '@/domain/workDays/sections';
import { withWorkDayOptions, type WorkDayOptionsProps } from '@/features/workdays/views';
import { t } from '@/i18n';
import { useRowRecords } from '../row/useRowRecords';
import { WorkDayItem } from '../row/WorkDayItem';

interface SectionsProps extends Pick<WorkDayOptionsProps, 'onJobPress'> {
  workDays: readonly WorkDaySection[];
  hideJob?: boolean;
  /** In place of a row's options. */
  onWorkDayPress?: (workDay: WorkDay) => void;
  ListEmptyComponent?: ReactElement;
  /** The content's. */
  style?: StyleProp<ViewStyle>;
}

/** Work days under their dates, the newest first. */
export const WorkDaysSectionList = withWorkDayOptions<SectionsProps>(function Sections(props) {
  const { workDays: sections, hideJob, onJobPress, openOptionsModal, openNotesModal, onWorkDayTasksPress } = props;
  const { webLayout } = useDimensions();
  const recordsOf = useRowRecords();

  const latest = useUpdatedRef(sections);
  const openOptions = useCallback(
    (workDay: WorkDay) =>
      openOptionsModal(
        workDay,
        latest.current.flatMap(({ data }) => data),
      ),
    [openOptionsModal, latest],
  );

  const renderItem = ({ item, index, section }: SectionListRenderItemInfo<WorkDay, WorkDaySection>) => (
    <WorkDayItem
      {...recordsOf(item)}
      {...{ hideJob, onJobPress, openNotesModal, onWorkDayTasksPress }}
      openOptionsModal={props.onWorkDayPress ?? openOptions}
      firstItem={index === 0}
      lastItem={index === section.data.length - 1}
      hideLastBorder
    />
  );
  return (
    <SectionList
      sections={sections}
      keyExtractor={({ id }) => id}
      renderItem={renderItem}
      renderSectionHeader={renderDate}
      ListEmptyComponent={
        props.ListEmptyComponent ?? <EmptyText svgId={SvgIds.timesheet} title={t('timeSheet:no_hours_section')} />
      }
      initialNumToRender={10}
      windowSize={FLAT_LIST_WINDOW_SIZE}
      showsVerticalScrollIndicator={false}
      style={styles.list}
      contentContainerStyle={[!webLayout && styles.roomBelow, props.style]}
    />
  );
});

const renderDate = ({ section }: { section: WorkDaySection }) => (
  <Text role="heading" aria-level={2} style={styles.date}>
    {localizedMoment(section.title).format('ll')}
  </Text>
);

const styles = StyleSheet.create({
  // Fills a screen, and gives a card the height of its rows.
  list: { flexGrow: 1, flexShrink: 1 },
  roomBelow: { paddingBottom: 90 },
  date: {
    ...AppTheme.inputHeader,
    ...AppTheme.sectionSmall,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderColor: colors.borderLight,
    backgroundColor: colors.lightGrey,
  },
});
