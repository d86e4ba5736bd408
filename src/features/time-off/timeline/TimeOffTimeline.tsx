import { useDeferredValue, useEffect, useMemo, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { TimeOffTimelinePreview } from '@/components/icons/illustrations/listPreviews';
import { BarLoader } from '@/components/feedback/BarLoader';
import { EmptyText } from '@/components/feedback/emptyStates';
import { Spinner } from '@/components/feedback/Spinner';
import { SvgIds } from '@/components/icons/Icon';
import { ScrollView } from '@/components/scrolling/ScrollView';
import { AppTheme, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { PayPeriods } from '@/domain/constants';
import { toDay } from '@/domain/dates/dates';
import { findPayPeriodRange } from '@/domain/dates/payPeriods';
import type { DateRange } from '@/domain/records/dateRange';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import { PayPeriodPicker } from '@/features/calendar/views';
import { EmptyListTutorial } from '@/features/onboarding/views';
import { t } from '@/i18n';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import {
  getActiveUser,
  getArrival,
  getCompany,
  isAdmin,
  selectTimeOffRequestsByDate,
  selectTimeOffRequestsByUserByDate,
} from '@/store/selectors';
import { listenToTimeline } from '../listeners/timeline';
import { TimeOffVideos } from '../videos';
import { ROW_HEIGHT } from './gridParts';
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

/** Who is off in a pay period: everybody for admins, else the user alone. */
export function TimeOffTimeline({ onRequestPress, initialDateRange, initialDate, contentStyle }: TimeOffTimelineProps) {
  const { webLayout, height } = useDimensions();
  const company = useAppSelector(getCompany);
  const periods = company.cutOffs?.length ? company : MONTHS;
  const [stepped, setStepped] = useState<DateRange>();
  const range = stepped ?? initialDateRange ?? findPayPeriodRange(toDay(), periods.payPeriod, periods.cutOffs);
  const { start, end } = range;

  const userId = useAppSelector((state) => (isAdmin(state) ? undefined : getActiveUser(state).id));
  const requests = useAppSelector((state) =>
    isAdmin(state) ? selectTimeOffRequestsByDate(state) : selectTimeOffRequestsByUserByDate(state, { userId }),
  );
  const dispatch = useAppDispatch();
  useEffect(() => dispatch(listenToTimeline({ start, end }, userId)), [dispatch, start, end, userId]);
  const arrival = useAppSelector((state) => getArrival(state, { start, end, records: 'leave', userId }));
  const loading = arrival === 'awaited';
  const timeline = useMemo(() => buildTimeline(requests, { start, end }), [requests, start, end]);
  const { days, rows, firstOffset } = timeline;
  // Single days that other screens have loaded would give rows that are replaced a moment later.
  const showsRows = rows.length > 0 && (!loading || days.every((day) => day in requests));
  // The rows that fill the window render before the others.
  const deferred = useDeferredValue(showsRows ? timeline : null, null);
  const rowCount = Math.max(Math.ceil(height / ROW_HEIGHT), deferred?.days[0] === start ? deferred.rows.length : 0);

  return (
    <View style={AppTheme.flex}>
      <PayPeriodPicker
        dateRange={range}
        company={periods}
        onChange={setStepped}
        style={[styles.stepper, webLayout && styles.wideStepper]}
      />
      {showsRows ? (
        <TimelineGrid
          days={days}
          rows={rows.slice(0, rowCount)}
          scrollTarget={getScrollTarget(range, firstOffset, stepped ? undefined : initialDate)}
          onRequestPress={onRequestPress}
          contentStyle={contentStyle}
        />
      ) : (
        <ScrollView contentContainerStyle={contentStyle}>
          {arrival === 'failed' && <EmptyText svgId={SvgIds.timeOff} title={t('common:failed_to_load')} />}
          {arrival === 'arrived' && (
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
