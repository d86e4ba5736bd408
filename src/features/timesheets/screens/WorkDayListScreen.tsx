import { type RouteProp, useRoute } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { AppTheme } from '@/components/theme';
import { DateKeys } from '@/domain/constants';
import type { WorkDay } from '@/domain/records/workDay';
import { followRunningWorkDays } from '@/features/workdays';
import type { Routes } from '@/services/navigation/routes';
import { useAppSelector } from '@/store/hooks';
import { getCompany, mapWorkDaysSections } from '@/store/selectors';
import { EditableWorkDays } from '../lists/EditableWorkDays';

/** The work days that it is given, such as the running ones that stand in the way of a payment. */
export function WorkDayListScreen() {
  const { params } = useRoute<RouteProp<Routes, 'work-days'>>();
  const given = Array.isArray(params?.workDays) ? params.workDays : undefined;
  const pin = useAppSelector((state) => getCompany(state).pin);

  const [followed, setFollowed] = useState<{ given: WorkDay[]; now: WorkDay[] }>();
  useEffect(
    () => (pin && given ? followRunningWorkDays(pin, given, (now) => setFollowed({ given, now })) : undefined),
    [pin, given],
  );
  const workDays = followed && followed.given === given ? followed.now : given;
  const sections = useAppSelector((state) => mapWorkDaysSections(state, { workDays }));
  return (
    <View style={AppTheme.container}>
      <EditableWorkDays workDays={sections} dateKey={DateKeys.daily} />
    </View>
  );
}
