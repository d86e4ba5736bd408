/*
 * Runs the calendar and its day pages on a store filled with invented marks. Loading the module
 * takes the databases offline, then builds the records and the store. The component puts Calendar
 * and DateSwiper under the same providers and gives both the daily date key. The buttons on a page
 * dispatch to that same store to change the calendar's mode.
 */
import { goOffline } from 'firebase/database';
import { disableNetwork } from 'firebase/firestore';
import { Map } from 'immutable';
import { StyleSheet, View } from 'react-native';
import { Provider } from 'react-redux';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { ScrollView } from '@/components/scrolling/ScrollView';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, getHeaderHeight, spacing } from '@/components/theme';
import { CALENDAR_MIN_HEIGHT } from '@/components/theme/calendarSizes';
import { DateKeys, DateRangeModes, PayPeriods } from '@/domain/constants';
import { addDays, toDay, weekdayOf } from '@/domain/dates/dates';
import { localizedMoment } from '@/domain/dates/localizedDates';
import type { RecordedDate } from '@/domain/records/recordedDate';
import { changeDateRangeMode } from '@/features/calendar';
import {
  Calendar,
  CalendarProvider,
  CalendarTranslateContainer,
  DateSwiper,
  PrevNextDay,
} from '@/features/calendar/views';
import { database } from '@/services/firebase/database';
import { firestore } from '@/services/firebase/firestore';
import { createStore } from '@/store/createStore';
import { initial, seenBy } from '@/store/selectors/seenBy';

// The gallery has no server: the marks are those below.
goOffline(database());
// Awaited at the top level, so the section does not finish loading, and cannot render, while
// Firestore's network is still on.
await disableNetwork(firestore());

const recordedDates = Map(
  Array.from({ length: 60 }, (_, index): [string, RecordedDate] => {
    // Index 40 is today: the range runs from 40 days back to 19 days ahead.
    const day = addDays(toDay(), index - 40);
    const isWorkday = weekdayOf(day) > 0;
    // Shifts end with today, while plans cover the workdays of the whole range. Leave falls on
    // indexes 2, 7, 12 and so on, workday or not, so one day can carry all three marks.
    const record = {
      user: isWorkday && index <= 40 ? { ann: ['shift'] } : undefined,
      schedule: isWorkday ? { user: { ann: ['plan'] } } : undefined,
      timeOff: index % 5 === 2 ? { zoe: ['leave'] } : undefined,
    };
    return [day, record];
  }),
);
const company = { payPeriod: PayPeriods.TWICE_MONTHLY, cutOffs: [15, 'LAST_DAY'] };
/**
 * Spreading the initial workDays keeps the slice's other fields beside the new dates.
 */
const store = createStore(seenBy('olga', company, { workDays: { ...initial.workDays, recordedDates } }));

const Summary = () => <Text style={[AppTheme.subtitleExtraLarge, AppTheme.centerText]}>742h 35m</Text>;

const DayPage = ({ item }: { item: string }) => (
  <ScrollView contentContainerStyle={styles.page}>
    <Text role="heading" style={AppTheme.titleJumbo}>
      {localizedMoment(item).format('D dddd')}
    </Text>
    {Object.values(DateRangeModes).map((mode) => (
      <ButtonSmall key={mode} lightStyle label={mode} onPress={() => store.dispatch(changeDateRangeMode(mode))} />
    ))}
  </ScrollView>
);

export default function Calendars() {
  return (
    <Provider store={store}>
      <CalendarProvider>
        <View style={styles.screen}>
          <CalendarTranslateContainer style={styles.below}>
            <PrevNextDay dateKey={DateKeys.daily} style={AppTheme.sectionSmall} />
            <DateSwiper dateKey={DateKeys.daily} renderItem={({ item }) => <DayPage item={item} />} />
          </CalendarTranslateContainer>
          <View style={styles.above}>
            <Calendar isScreenHeader dateKey={DateKeys.daily} renderDateSummary={() => <Summary />} />
          </View>
        </View>
      </CalendarProvider>
    </Provider>
  );
}

/**
 * The calendar is placed absolutely and takes no room, so the pages need the top margin to start
 * below it. The negative margin cancels the padding of the gallery's content.
 */
const styles = StyleSheet.create({
  screen: { height: 620, margin: -spacing('lg'), overflow: 'hidden', backgroundColor: colors.white },
  below: { flex: 1, marginTop: getHeaderHeight() + CALENDAR_MIN_HEIGHT },
  above: { position: 'absolute', top: 0, start: 0, end: 0 },
  page: { minHeight: 900, alignItems: 'flex-start', gap: spacing('md'), padding: spacing('lg') },
});
