import { memo } from 'react';
import { type ScrollViewProps, StyleSheet, View } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { KeyboardScrollView } from '@/components/keyboard/KeyboardScrollView';
import { Detail, Tag } from '@/components/surfaces/labels';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { PrivacyLevels } from '@/domain/constants';
import type { Job } from '@/domain/records/job';
import { t } from '@/i18n';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppSelector } from '@/store/hooks';
import { getClients, getCompany, hasClientsAccess, isAdmin } from '@/store/selectors';
import { FilesCard } from './FilesCard';
import { InstructionsCard } from './InstructionsCard';
import { JobEntriesCard, LaborTotalsCard } from './laborCards';
import { NotesCard } from './NotesCard';
import { AssignedCard, TasksCard } from './pickerCards';

interface JobDashboardProps extends Pick<ScrollViewProps, 'onScroll'> {
  job: Job;
  /** 1 while the header shows the name, 0 while the body does. */
  scrolled: SharedValue<number>;
  viewFiles: () => void;
}

const MIN_COLUMN_WIDTH = 340;

/** A job's details over its cards, which fill up to three columns. */
export const JobDashboard = memo(function JobDashboard({ job, scrolled, viewFiles, onScroll }: JobDashboardProps) {
  const admin = useAppSelector(isAdmin);
  const { openJobAccess } = useAppSelector(getCompany);
  const { bottom } = useSafeAreaInsets();
  const { width, webLayout } = useDimensions({ withDrawer: true });
  const [edge, gap] = webLayout ? [spacing('xl'), spacing('xl')] : [spacing('lg'), spacing('md')];
  const room = width - 2 * edge + gap;
  const columns = Math.min(3, Math.max(1, Math.floor(room / (MIN_COLUMN_WIDTH + gap))));
  const column = { width: room / columns - gap, gap };

  // The cards keep their parents at every width, so turning a tablet loses no edit.
  return (
    <KeyboardScrollView
      bottomOffset={140}
      scrollEventThrottle={16}
      onScroll={onScroll}
      style={AppTheme.screenContainer}
    >
      <View style={[AppTheme.shadowBelow, styles.details, { paddingHorizontal: edge }]}>
        <JobDetails job={job} scrolled={scrolled} columnWidth={column.width} gap={gap} />
      </View>
      <View style={[columns > 1 && styles.across, { gap, padding: edge, paddingBottom: edge + bottom }]}>
        <View style={[columns > 2 && styles.across, { gap }]}>
          <View style={column}>
            {admin && <LaborTotalsCard job={job} />}
            {admin && <JobEntriesCard jobId={job.id} />}
            <TasksCard job={job} />
          </View>
          <View style={column}>
            <InstructionsCard job={job} />
          </View>
        </View>
        <View style={column}>
          <FilesCard jobId={job.id} viewFiles={viewFiles} />
          {(admin || job.privacyLevels?.notes !== PrivacyLevels.ADMIN) && <NotesCard job={job} />}
          {!openJobAccess && (admin || !!job.accessList?.length) && <AssignedCard job={job} editable={admin} />}
        </View>
      </View>
    </KeyboardScrollView>
  );
});

function JobDetails(props: Pick<JobDashboardProps, 'job' | 'scrolled'> & { columnWidth: number; gap: number }) {
  const { job, scrolled } = props;
  const navigation = useAppNavigation();
  const client = useAppSelector((state) => getClients(state)[job.client]);
  const mayOpenClient = useAppSelector(hasClientsAccess);
  const fading = useAnimatedStyle(() => ({ opacity: 1 - scrolled.get() }));
  const cell = { width: Math.floor(props.columnWidth) };
  return (
    <>
      <Animated.View style={fading}>
        <Text role="heading" numberOfLines={3} style={AppTheme.titleJumbo}>
          {job.name}
        </Text>
      </Animated.View>
      <View style={[styles.across, styles.wrap, { columnGap: props.gap }]}>
        <Detail
          title={t('common:client')}
          value={client?.name}
          onPress={mayOpenClient && client?.id ? () => navigation.navigate('client', { id: client.id }) : undefined}
          style={cell}
        />
        <Detail title={t('common:description')} value={job.description} style={cell} />
        <Detail title={t('common:address')} value={job.address} style={cell} />
      </View>
      {job.tag && (
        <View style={styles.tag}>
          <Tag text={job.tag.name} color={job.tag.color} />
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  details: { paddingVertical: spacing('lg'), backgroundColor: colors.white },
  across: { flexDirection: 'row', alignItems: 'flex-start' },
  wrap: { flexWrap: 'wrap' },
  tag: { marginTop: spacing('md') },
});
