import { type RouteProp, useRoute } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import type { WorkDay } from '@/domain/records/workDay';
import { followRunningWorkDays } from '@/features/workdays';
import type { Routes } from '@/services/navigation/routes';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppSelector } from '@/store/hooks';
import { getCompany, mapWorkDaysSections } from '@/store/selectors';
import { EditableWorkDays } from '../lists/EditableWorkDays';

/** The work days that it is given, such as the running ones that stand in the way of a payment. */
export function WorkDayListScreen() {
  const { params } = useRoute<RouteProp<Routes, 'work-days'>>();
  const navigation = useAppNavigation();
  const given = Array.isArray(params?.workDays) ? params.workDays : undefined;
  const pin = useAppSelector((state) => getCompany(state).pin);

  // The address does not hold the list: after a reload, "No hours logged" would not be true.
  useEffect(() => {
    if (given) return;
    if (navigation.canGoBack()) navigation.goBack();
    else navigation.replace('dashboard');
  }, [given, navigation]);

  const [followed, setFollowed] = useState<{ given: WorkDay[]; now: WorkDay[] }>();
  useEffect(
    () => (pin && given ? followRunningWorkDays(pin, given, (now) => setFollowed({ given, now })) : undefined),
    [pin, given],
  );
  const workDays = followed && followed.given === given ? followed.now : given;
  const sections = useAppSelector((state) => mapWorkDaysSections(state, { workDays }));
  return given && <EditableWorkDays workDays={sections} />;
}
