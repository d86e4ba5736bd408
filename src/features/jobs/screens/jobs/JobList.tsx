import { useCallback } from 'react';
import { StyleSheet } from 'react-native';
import { AppButton } from '@/components/buttons/AppButton';
import { EmptyTextPlaceholder } from '@/components/feedback/emptyStates';
import { SvgIds } from '@/components/icons/Icon';
import type { AnimatedFlatListProps } from '@/components/scrolling/animatedFlatListProps';
import { CardList } from '@/components/scrolling/CardList';
import { spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import type { Job } from '@/domain/records/job';
import { t } from '@/i18n';
import { JobListItem } from '../../list/JobListItem';
import { useOpenJob } from '../../list/useOpenJob';

type ListSettings = 'ListHeaderComponent' | 'ListEmptyComponent' | 'onRefresh' | 'scrollY';

interface JobListProps extends Pick<AnimatedFlatListProps<Job>, ListSettings> {
  jobs: readonly Job[];
  onEdit?: (job: Job) => void;
}

export function JobList({ jobs, onEdit, ...list }: JobListProps) {
  const { webLayout } = useDimensions();
  const openJob = useOpenJob();
  const renderItem = useCallback(
    ({ item }: { item: Job }) => <JobListItem job={item} wide={webLayout} onPress={openJob} onEdit={onEdit} />,
    [webLayout, openJob, onEdit],
  );
  return <CardList {...list} data={jobs} keyExtractor={getPlace} renderItem={renderItem} />;
}

interface NoJobsProps {
  isSearching: boolean;
  mayAdd: boolean;
  /** Given while there is no active job at all. */
  onAddFirst?: () => void;
}

export function NoJobs({ isSearching, mayAdd, onAddFirst }: NoJobsProps) {
  const { height } = useDimensions();
  const [title, description] = TEXTS[isSearching ? 'search' : mayAdd ? 'author' : 'reader'];
  return (
    <EmptyTextPlaceholder
      svgId={SvgIds.emptyJobs}
      iconSize={Math.max(40, Math.min(180, height - HEIGHT_AROUND_PICTURE))}
      title={t(title)}
      description={t(description)}
      style={styles.empty}
      bottomContent={
        onAddFirst && (
          <AppButton
            highlighted
            icon={SvgIds.plus}
            title={t('job:empty_admin_list_button')}
            onPress={onAddFirst}
            style={styles.add}
          />
        )
      }
    />
  );
}

/** What the bars, the texts, the button and the floating "Get Started" below it take of a phone's window. */
const HEIGHT_AROUND_PICTURE = 560;

const TEXTS = {
  search: ['common:no_results', 'job:empty_search_description'],
  author: ['job:empty_admin_list_title', 'job:empty_admin_list_description'],
  reader: ['job:empty_list_title', 'job:empty_list_description'],
} as const;

/** Rows hold no state, so a search changes their texts instead of mounting others. */
const getPlace = (_: Job, index: number) => String(index);

const styles = StyleSheet.create({
  empty: { paddingHorizontal: spacing('lg'), paddingVertical: spacing('xxl') },
  add: { maxWidth: 300 },
});
