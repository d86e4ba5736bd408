import { useDeferredValue, useMemo, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { TimeOffTimelinePreview } from '@/assets/illustrations/listPreviews';
import { BarLoader } from '@/components/feedback/BarLoader';
import { Spinner } from '@/components/feedback/Spinner';
import { ScrollView } from '@/components/scrolling/ScrollView';
import { AppTheme, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { PayPeriods } from '@/domain/constants';
import { toDay } from '@/domain/dates/dates';
import { findPayPeriodRange } from '@/domain/dates/payPeriods';
import type { DateRange } from '@/domain/records/dateRange';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import { formatDateRange } from '@/domain/utils/format';
import { PayPeriodPicker } from '@/features/calendar/views';
import { EmptyListTutorial } from '@/features/onboarding/views';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import {
  getActiveUser,
  getCompany,
  isAdmin,
  selectTimeOffRequestsByDate,
  selectTimeOffRequestsByUserByDate,
} from '@/store/selectors';
import { TimeOffRequestDateRangeLoader } from '../listeners/TimeOffRequestDateRangeLoader';
import { TimeOffVideos } from '../videos';
import { buildTimeline, getScrollTarget } from './rows';
import { TimelineGrid } from './TimelineGrid';

interface TimeOffTimelineProps {
  onRequestPress: (request: TimeOffRequest) => void;
  /** Today's pay period unless given. */
  initialDateRange?: DateRange;
  /** The day to scroll to, until another period is chosen. */
  initialDate?: string;
  contentStyle?: StyleProp<ViewStyle>;
}

/** What a company that has not set its pay period steps through. */
const MONTHS = { payPeriod: PayPeriods.MONTHLY, cutOffs: ['LAST_DAY'] };
/** They fill the tallest screen, and are rendered before the others. */
const FIRST_ROWS = 20;

/** Who is off in a pay period: everybody for admins, else the user alone. */
export function TimeOffTimeline({ onRequestPress, initialDateRange, initialDate, contentStyle }: TimeOffTimelineProps) {
  const { webLayout } = useDimensions();
  const company = useAppSelector(getCompany);
  const periods = company.cutOffs?.length ? company : MONTHS;
  const [stepped, setStepped] = useState<DateRange>();
  const range = stepped ?? initialDateRange ?? findPayPeriodRange(toDay(), periods.payPeriod, periods.cutOffs);
  const { start, end } = range;

  const userId = useAppSelector((state) => (isAdmin(state) ? undefined : getActiveUser(state).id));
  const requests = useAppSelector((state) =>
    isAdmin(state) ? selectTimeOffRequestsByDate(state) : selectTimeOffRequestsByUserByDate(state, { userId }),
  );
  const loading = useAppSelector((state) => state.timeOff.requestsByDateLoading === formatDateRange(range));
  const { days, rows, firstOffset } = useMemo(() => buildTimeline(requests, { start, end }), [requests, start, end]);
  const showsAll = useDeferredValue(rows.length > FIRST_ROWS && start, false) === start;

  return (
    <View style={AppTheme.flex}>
      <TimeOffRequestDateRangeLoader start={start} end={end} userId={userId} />
      <PayPeriodPicker
        dateRange={range}
        company={periods}
        onChange={setStepped}
        style={[styles.stepper, webLayout && styles.wideStepper]}
      />
      {rows.length > 0 ? (
        <TimelineGrid
          days={days}
          rows={showsAll ? rows : rows.slice(0, FIRST_ROWS)}
          scrollTarget={getScrollTarget(range, firstOffset, stepped ? undefined : initialDate)}
          onRequestPress={onRequestPress}
          contentStyle={contentStyle}
        />
      ) : (
        <ScrollView contentContainerStyle={contentStyle}>
          {!loading && (
            <EmptyListTutorial
              title={t('common:timeline')}
              message={t('timeOff:empty_timeline')}
              image={TimeOffTimelinePreview}
              heightRatio={0.7344827586206897}
              video={TimeOffVideos.TIMELINE}
            />
          )}
        </ScrollView>
      )}
      {webLayout ? loading && <Spinner style={styles.spinner} /> : <BarLoader loading={loading} />}
    </View>
  );
}

const styles = StyleSheet.create({
  stepper: {
    alignSelf: 'center',
    width: '100%',
    maxWidth: 400,
    paddingHorizontal: spacing('lg'),
    paddingBottom: spacing('xs'),
  },
  wideStepper: { width: 'auto', minWidth: 312, paddingTop: spacing('xl'), paddingBottom: spacing('md') },
  spinner: { position: 'absolute', top: spacing('xl'), end: spacing('xl') },
});
