import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { LoadingPlaceholder } from '@/components/feedback/LoadingPlaceholder';
import { useModalState } from '@/components/hooks/hooks';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { InfoLabel } from '@/components/surfaces/labels';
import { PressSurface } from '@/components/surfaces/PressSurface';
import { CurrencyText } from '@/components/text/CurrencyText';
import { Text } from '@/components/text/Text';
import { TimerText } from '@/components/text/TimerText';
import { AppTheme, colors, iconSize, spacing } from '@/components/theme';
import { DateKeys, DateRangeModes } from '@/domain/constants';
import type { Job } from '@/domain/records/job';
import { TotalsChartSheet } from '@/features/timesheets/views';
import { t } from '@/i18n';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppSelector } from '@/store/hooks';
import { getDateRange, getJobDateRange, hasWagesAccess } from '@/store/selectors';
import { DashboardCard } from './DashboardCard';
import { useJobTotals } from './useJobTotals';

export function LaborTotalsCard({ job }: { job: Job }) {
  const { totals, failed } = useJobTotals(job.id);
  const showWages = useAppSelector(hasWagesAccess);
  const dateRange = useAppSelector(
    (state) => getJobDateRange(state, { jobId: job.id }) ?? getDateRange(state, { dateKey: DateKeys.job }),
  );
  const [chartOpen, toggleChart] = useModalState();
  const state = totals ? 'counted' : failed ? 'failed' : 'loading';

  return (
    <DashboardCard title={t('common:labor_totals')}>
      {failed && <InfoLabel text={t('common:failed_to_load')} />}
      {showWages && totals?.wageNotSet && <Text style={styles.warning}>{t('common:wages_not_set')}</Text>}
      <View style={styles.boxes}>
        <Figure label={t('common:labor_hours')} state={state}>
          <TimerText duration={totals?.duration} style={AppTheme.subtitleExtraLarge} />
        </Figure>
        {showWages && (
          <Figure label={t('common:labor_cost')} state={state}>
            <CurrencyText value={totals?.cost} style={AppTheme.subtitleExtraLarge} />
          </Figure>
        )}
      </View>
      <ButtonSmall
        lightStyle
        svgId={SvgIds.analyze}
        label={t('common:detailed_labor_totals')}
        disabled={!totals}
        onPress={toggleChart(true)}
        style={styles.start}
      />
      <TotalsChartSheet
        {...{ totals, showWages, dateRange }}
        visible={chartOpen}
        onRequestClose={toggleChart(false)}
        dateRangeMode={DateRangeModes.payPeriod}
        title={job.name}
      />
    </DashboardCard>
  );
}

const Figure = (props: { label: string; state: 'loading' | 'failed' | 'counted'; children: ReactNode }) => (
  <View style={[AppTheme.greyArea, styles.figure]}>
    <Text style={AppTheme.textSmallMeta}>{props.label}</Text>
    <LoadingPlaceholder loading={props.state === 'loading'} width={100} height={28}>
      {props.state === 'failed' ? <Text style={AppTheme.subtitleExtraLarge}>-</Text> : props.children}
    </LoadingPlaceholder>
  </View>
);

const ENTRIES = [
  { route: 'job-planner', icon: SvgIds.calendar, label: 'common:calendar' },
  { route: 'job-workdays', icon: SvgIds.list, label: 'common:list' },
] as const;

export function JobEntriesCard({ jobId }: { jobId: string }) {
  const navigation = useAppNavigation();
  return (
    <DashboardCard title={t('common:job_entries')}>
      <View style={styles.boxes}>
        {ENTRIES.map(({ route, icon, label }) => (
          <PressSurface
            key={route}
            onPress={() => navigation.navigate(route, { jobId })}
            pressedStyle={styles.pressed}
            style={[AppTheme.greyArea, AppTheme.row, styles.entry]}
          >
            <Icon svgId={icon} size={iconSize('md')} tint={colors.highlight} />
            <View style={AppTheme.flex}>
              <Text style={AppTheme.altText}>{t(label)}</Text>
              <Text style={AppTheme.textSmallMeta}>{t('common:view')}</Text>
            </View>
          </PressSurface>
        ))}
      </View>
    </DashboardCard>
  );
}

const styles = StyleSheet.create({
  warning: { ...AppTheme.textSmall, color: colors.red },
  boxes: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing('sm') },
  // A long amount takes a line of its own instead of being cut.
  figure: { flexGrow: 1, minWidth: '48%', backgroundColor: colors.bg },
  entry: { flex: 1, maxWidth: 200, gap: spacing('md'), paddingVertical: spacing('sm') },
  pressed: { backgroundColor: colors.highlightFaded },
  start: { alignSelf: 'flex-start' },
});
