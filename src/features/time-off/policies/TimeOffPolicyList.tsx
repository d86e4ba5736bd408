import { TimeOffPoliciesPreview } from '@/components/icons/illustrations/listPreviews';
import { AnimatedFlatList } from '@/components/scrolling/AnimatedFlatList';
import type { TimeOffPolicy } from '@/domain/records/timeOff';
import { EmptyListTutorial, HowItWorksButton } from '@/features/onboarding/views';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { selectTimeOffPolicies } from '@/store/selectors';
import type { ListProps } from '../forms/listProps';
import { TimeOffVideos } from '../videos';
import { TimeOffPolicyListItem } from './TimeOffPolicyListItem';

interface TimeOffPolicyListProps extends ListProps {
  onPolicyPress: (policy: TimeOffPolicy) => void;
}

export function TimeOffPolicyList({ onPolicyPress, ...list }: TimeOffPolicyListProps) {
  const policies = useAppSelector(selectTimeOffPolicies);
  return (
    <AnimatedFlatList
      {...list}
      data={policies}
      renderItem={({ item }) => <TimeOffPolicyListItem policy={item} onPolicyPress={onPolicyPress} />}
      ListEmptyComponent={NoPolicies}
      ListFooterComponent={policies.length > 0 ? <HowItWorksButton video={TimeOffVideos.POLICIES} /> : null}
    />
  );
}

const NoPolicies = () => (
  <EmptyListTutorial
    title={t('common:policies')}
    message={t('timeOff:empty_policies_list')}
    image={TimeOffPoliciesPreview}
    heightRatio={1}
    video={TimeOffVideos.POLICIES}
  />
);
