import { View } from 'react-native';
import { NetworkConnectedBarLoader } from '@/components/feedback/BarLoader';
import { ListFilters } from '@/domain/company/companySwitches';
import type { DateKeys } from '@/domain/constants';
import { useAppSelector } from '@/store/hooks';
import { recordedDatesLoading } from '@/store/selectors';
import { getRangeState } from '../agenda/UserAgenda';
import { getDayState } from '../dayList/useDayLoad';

interface PlannerLoadingBarProps {
  dateKey: DateKeys;
  currentDate: string;
  userId?: string;
  jobId?: string;
  /** The list in view. The other one may have been left before it was there, and nothing follows it now. */
  filter: ListFilters;
}

/** Runs under a planner's headers while its list or its calendar's marks load. */
export function PlannerLoadingBar({ dateKey, currentDate, userId, jobId, filter }: PlannerLoadingBarProps) {
  const loading = useAppSelector((state) => {
    const workDays = userId ? getRangeState(state, { dateKey, userId }) : getDayState(state, currentDate, jobId);
    const list = filter === ListFilters.schedule ? state.scheduling.listState.get(currentDate) : workDays;
    return Boolean(list?.loading) || recordedDatesLoading(state, { dateKey });
  });
  return (
    <View>
      <NetworkConnectedBarLoader loading={loading} />
    </View>
  );
}
