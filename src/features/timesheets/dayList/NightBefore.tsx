import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { SvgIds } from '@/components/icons/Icon';
import { spacing } from '@/components/theme';
import type { DateKeys } from '@/domain/constants';
import { addDays, toDay } from '@/domain/dates/dates';
import { localizedMoment } from '@/domain/dates/localizedDates';
import type { WorkDay } from '@/domain/records/workDay';
import { workedOvernight } from '@/domain/workDays/splitOvernightShift';
import { changeDate } from '@/features/calendar';
import { loadWorkDaysEmployee } from '@/features/workdays';
import { t } from '@/i18n';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { workDaysDaily, workDaysEmployee, workDaysJob } from '@/store/selectors';
import { loadDay } from './useDayLoad';

interface NightBeforeProps {
  dateKey: DateKeys;
  currentDate: string;
  isInactive?: boolean;
  /** Whose list it is; with neither, the company's. */
  userId?: string;
  jobId?: string;
}

/** On a day without hours: the way to the night that reaches into it, since its hours stand on the day before. */
export function NightBefore({ dateKey, currentDate, isInactive, userId, jobId }: NightBeforeProps) {
  const dispatch = useAppDispatch();
  const day = addDays(currentDate, -1);
  useEffect(() => {
    if (isInactive) return undefined;
    return dispatch(
      userId ? loadWorkDaysEmployee(userId, { start: day, end: day }, true) : loadDay(day, jobId, false, true),
    );
  }, [dispatch, isInactive, userId, jobId, day]);
  const selectWorkDays = userId ? workDaysEmployee : jobId === undefined ? workDaysDaily : workDaysJob;
  const isReached = useAppSelector((state) =>
    selectWorkDays(state, { currentDate: day, userId, jobId }).some((workDay) => reachesInto(workDay, currentDate)),
  );
  if (!isReached) return null;
  return (
    <View style={styles.way}>
      <ButtonSmall
        lightStyle
        svgId={SvgIds.moon}
        label={t('work_day:overnight_starts_date', { date: localizedMoment(day).format('MMM Do') })}
        onPress={() => dispatch(changeDate(dateKey, day))}
      />
    </View>
  );
}

const reachesInto = (workDay: WorkDay, day: string) => (workDay.startDate ? day <= toDay() : workedOvernight(workDay));

const styles = StyleSheet.create({ way: { alignItems: 'center', paddingBottom: spacing('lg') } });
