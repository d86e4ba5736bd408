import { View } from 'react-native';
import { NetworkConnectedBarLoader } from '@/components/feedback/BarLoader';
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
}

/** Runs under a planner's headers while its work days, its schedules or its calendar's marks load. */
export function PlannerLoadingBar({ dateKey, currentDate, userId, jobId }: PlannerLoadingBarProps) {
  const loading = useAppSelector((state) => {
    const workDays = userId ? getRangeState(state, { dateKey, userId }) : getDayState(state, currentDate, jobId);
    const schedules = state.scheduling.listState.get(currentDate);
    return Boolean(workDays?.loading || schedules?.loading) || recordedDatesLoading(state, { dateKey });
  });
  return (
    <View>
      <NetworkConnectedBarLoader loading={loading} />
    </View>
  );
}
