import { useMemo, useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { Screen } from '@/components/drawer/Screen';
import { SvgIds } from '@/components/icons/Icon';
import { AppTheme, colors, HORIZONTAL_PADDING, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import type { WorkDay } from '@/domain/records/workDay';
import { getActiveWorkDayTimers } from '@/domain/workDays/activeTimers';
import { PayPeriodPicker } from '@/features/calendar/views';
import { TimeOffRequestDateRangeLoader } from '@/features/time-off';
import { t } from '@/i18n';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';
import { PayPeriodPayList } from './payDay/PayPeriodPayList';
import { RunningTimers } from './payDay/RunningTimers';
import { usePayPeriod } from './payDay/usePayPeriod';
import { useShownPeriod } from './payDay/useShownPeriod';

/** One pay period at a time: what each member is owed, and who has been paid. */
export function PayDayScreen() {
  const { pin, payPeriod, cutOffs } = useAppSelector(getCompany);
  return <Screen title={t('company:pay_period')}>{!!pin && <PayDay key={`${pin} ${payPeriod} ${cutOffs}`} />}</Screen>;
}

function PayDay() {
  const navigation = useAppNavigation();
  const { webLayout, width } = useDimensions({ withDrawer: true });
  const company = useAppSelector(getCompany);
  const [dateRange, keepDateRange] = useShownPeriod(company);
  const period = usePayPeriod(dateRange);
  const running = useMemo(() => getActiveWorkDayTimers(period.workDays ?? []), [period.workDays]);
  const hasTimersCard = Platform.OS === 'web' && webLayout && width >= ROOM_FOR_BOTH_CARDS;
  // Until a period has come, the list keeps the width that it had.
  const isKnown = period.totals !== undefined;
  const [isBesideTimers, setBesideTimers] = useState(true);
  if (isKnown && isBesideTimers !== running.length > 0) setBesideTimers(running.length > 0);
  const showRunning = (workDays: WorkDay[]) => navigation.navigate('work-days', { workDays });
  const button = [styles.button, !webLayout && styles.sharing];
  return (
    <View style={[AppTheme.flex, webLayout && styles.page]}>
      <View style={[AppTheme.container, webLayout && styles.card]}>
        <View style={[styles.header, webLayout && styles.wideHeader]}>
          <PayPeriodPicker {...{ dateRange, company }} onChange={keepDateRange} style={webLayout && styles.picker} />
          <View style={styles.buttons}>
            <ButtonSmall
              lightStyle
              svgId={SvgIds.export}
              label={t('common:export_to_email')}
              onPress={() => navigation.navigate('export-timesheets', { dateRange })}
              style={button}
            />
            {!hasTimersCard && running.length > 0 && (
              <ButtonSmall
                svgId={SvgIds.clock}
                label={t('work_day:active_timer_error_title_plural')}
                onPress={() => showRunning(running)}
                style={[button, styles.red]}
              />
            )}
          </View>
        </View>
        <PayPeriodPayList
          {...period}
          dateRange={dateRange}
          showRunning={hasTimersCard ? undefined : showRunning}
          onMark={() => keepDateRange(dateRange)}
        />
      </View>
      {hasTimersCard && (
        <View style={isBesideTimers ? styles.timers : styles.nowhere}>
          <RunningTimers workDays={isKnown ? running : NOBODY} />
        </View>
      )}
      <TimeOffRequestDateRangeLoader {...dateRange} />
    </View>
  );
}

const NOBODY: WorkDay[] = [];
/** Narrower pages lead to the running timers by a button, as phones do. */
const ROOM_FOR_BOTH_CARDS = 840;

const styles = StyleSheet.create({
  page: { ...AppTheme.screenContainer, flexDirection: 'row', gap: spacing('xl'), padding: spacing('xl') },
  // As high as its rows, as far as there is room.
  card: { ...AppTheme.card, flex: 2, alignSelf: 'flex-start', maxHeight: '100%', overflow: 'hidden' },
  header: {
    ...AppTheme.borderLightBottom,
    gap: spacing('md'),
    paddingHorizontal: HORIZONTAL_PADDING,
    paddingVertical: spacing('md'),
  },
  wideHeader: { ...AppTheme.row, flexWrap: 'wrap', columnGap: spacing('xl') },
  picker: { flexGrow: 1, flexBasis: 240, maxWidth: 364 },
  timers: { flex: 1, minWidth: 304, maxWidth: 352 },
  nowhere: { position: 'absolute' },
  buttons: { ...AppTheme.row, gap: spacing('sm') },
  button: { justifyContent: 'center' },
  sharing: { flexShrink: 1 },
  red: { backgroundColor: colors.red },
});
