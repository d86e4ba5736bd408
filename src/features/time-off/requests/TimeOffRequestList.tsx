import { useCallback } from 'react';
import { StyleSheet, View } from 'react-native';
import { TimeOffRequestsPreview } from '@/components/icons/illustrations/listPreviews';
import { Spinner } from '@/components/feedback/Spinner';
import { AnimatedFlatList } from '@/components/scrolling/AnimatedFlatList';
import { RowSurface } from '@/components/surfaces/RowSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, avatarSize, spacing } from '@/components/theme';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import { EmptyListTutorial, HowItWorksButton } from '@/features/onboarding/views';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getTimeOffPolicies, isAdmin, selectTimeOffRequestList } from '@/store/selectors';
import type { ListProps } from '../forms/listProps';
import { getPolicyName, getRequestDatesText } from '../requestTexts';
import { TimeOffVideos } from '../videos';
import { NamedAvatar } from './NamedAvatar';
import { StatusTag } from './StatusTag';

interface TimeOffRequestListProps extends ListProps {
  /** The first page has arrived. */
  loaded: boolean;
  loadMore: () => void;
  onRequestPress: (request: TimeOffRequest) => void;
}

export function TimeOffRequestList({ loaded, loadMore, onRequestPress, ...list }: TimeOffRequestListProps) {
  const requests = useAppSelector(selectTimeOffRequestList);
  const video = useAppSelector(isAdmin) ? TimeOffVideos.REQUESTS_ADMIN : TimeOffVideos.REQUESTS_EMPLOYEE;
  const renderItem = useCallback(
    ({ item }: { item: TimeOffRequest }) => <RequestRow request={item} onPress={() => onRequestPress(item)} />,
    [onRequestPress],
  );
  return (
    <AnimatedFlatList
      {...list}
      data={requests}
      renderItem={renderItem}
      onEndReached={loadMore}
      onEndReachedThreshold={0.25}
      ListEmptyComponent={
        loaded ? (
          <EmptyListTutorial
            title={t('common:requests')}
            message={t('timeOff:empty_requests_list')}
            image={TimeOffRequestsPreview}
            heightRatio={0.5140788415124699}
            video={video}
          />
        ) : (
          <Spinner style={styles.spinner} />
        )
      }
      ListFooterComponent={requests.length > 0 ? <HowItWorksButton video={video} /> : null}
    />
  );
}

function RequestRow({ request, onPress }: { request: TimeOffRequest; onPress: () => void }) {
  const title = useAppSelector((state) => getPolicyName(getTimeOffPolicies(state).get(request.policy)));
  const dates = getRequestDatesText(request);
  return (
    <RowSurface onPress={onPress} style={[AppTheme.listItem, AppTheme.borderLightBottom, styles.row]}>
      <NamedAvatar userId={request.submittedBy} size={avatarSize('md')} />
      <View style={AppTheme.flex}>
        <Text numberOfLines={1} style={AppTheme.subtitleMedium}>
          {title}
        </Text>
        <Text style={AppTheme.textMeta}>{dates}</Text>
      </View>
      <StatusTag status={request.approvalStatus} />
    </RowSurface>
  );
}

const styles = StyleSheet.create({
  row: { gap: spacing('md'), paddingVertical: spacing('md') },
  spinner: { alignSelf: 'center', margin: spacing('xl') },
});
