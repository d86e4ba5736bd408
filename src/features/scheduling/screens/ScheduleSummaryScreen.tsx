import { type RouteProp, useRoute } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { View } from 'react-native';
import { AppHeader } from '@/components/screen/AppHeader';
import { HeaderBackButton } from '@/components/screen/HeaderBackButton';
import { AppTheme } from '@/components/theme';
import { toDay } from '@/domain/dates/dates';
import { localizedMoment } from '@/domain/dates/localizedDates';
import type { Employee } from '@/domain/records/people';
import type { Schedule } from '@/domain/records/schedule';
import { t } from '@/i18n';
import { navigationToEmployeeHoursScreen } from '@/services/navigation/leaving';
import type { Routes } from '@/services/navigation/routes';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppSelector } from '@/store/hooks';
import { isAdmin as selectIsAdmin } from '@/store/selectors/company';
import { getActiveUser } from '@/store/selectors/getters';
import { ScheduleDetailModal } from '../editor/ScheduleDetailModal';
import { useScheduleDay } from '../list/useScheduleDay';
import { ScheduleSummary } from '../summary/ScheduleSummary';

/** Who works when on one day. */
export function ScheduleSummaryScreen() {
  const navigation = useAppNavigation();
  const { params: { currentDate, jobId, userId } = {} } = useRoute<RouteProp<Routes, 'schedule-summary'>>();
  const isAdmin = useAppSelector(selectIsAdmin);
  const activeUserId = useAppSelector((state) => getActiveUser(state).id);
  const online = useAppSelector(({ network }) => network.connected);
  // An address may name no day, or one that does not exist.
  const date = toDay(currentDate) || toDay();
  const { status } = useScheduleDay(date);
  const [scheduleId, setScheduleId] = useState<string>();

  const openSchedule = useCallback(({ id }: Schedule) => setScheduleId(id), []);
  const openEmployee = ({ id }: Employee) =>
    navigationToEmployeeHoursScreen(navigation, isAdmin, activeUserId, id, 'schedule', date);
  const goBack = () => (navigation.canGoBack() ? navigation.goBack() : navigation.replace('dashboard'));

  return (
    <View style={AppTheme.container}>
      <AppHeader title={localizedMoment(date).format('D dddd')} headerLeft={<HeaderBackButton onPress={goBack} />} />
      <ScheduleSummary
        showColleagues
        {...{ date, jobId, userId }}
        emptyTitle={t(online ? EMPTY_TITLES[status] : 'common:no_internet_connection')}
        onScheduleSelect={openSchedule}
        onEmployeeSelect={openEmployee}
      />
      <ScheduleDetailModal
        visible={Boolean(scheduleId)}
        scheduleId={scheduleId}
        currentDate={date}
        onRequestClose={() => setScheduleId(undefined)}
      />
    </View>
  );
}

const EMPTY_TITLES = {
  loading: 'common:loading',
  failed: 'common:failed_to_load',
  ready: 'timeSheet:no_schedule_on_day',
} as const;
