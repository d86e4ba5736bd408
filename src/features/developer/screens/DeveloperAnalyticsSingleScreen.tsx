/*
 * Shows the usage record that the store holds as current, together with the number of the
 * company's employees. The record is at hand at once, while the employees are fetched by the
 * company's pin, so only the count has a spinner. Without a current record nothing is fetched and
 * a hint is shown instead.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { EmptyText } from '@/components/feedback/emptyStates';
import { Spinner } from '@/components/feedback/Spinner';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { CardPage } from '@/components/screen/CardPage';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, iconSize, spacing } from '@/components/theme';
import { fetchEmployees } from '@/features/employees';
import { t } from '@/i18n';
import type { CompanyAnalytic } from '@/store/actions/analytics';
import { useAppSelector } from '@/store/hooks';
import { LastActive, Since } from './analytics/dates';

/** The company that was chosen in the list. A reload forgets it, as it does the list. */
export function DeveloperAnalyticsSingleScreen() {
  const analytic = useAppSelector((state) => state.analytics.current);
  return (
    <CardPage style={styles.card}>
      {analytic ? <Details analytic={analytic} /> : <EmptyText title="Choose a company in the analytics." />}
    </CardPage>
  );
}

/**
 * A component of its own, so that the hook for the count runs only when there is a record and
 * therefore a pin.
 */
function Details({ analytic }: { analytic: CompanyAnalytic }) {
  const { pin, name, initDate, platform, usage, lastActive } = analytic;
  const members = useMemberCount(pin);
  return (
    <>
      <View>
        <Text role="heading" style={AppTheme.titleExtraLarge}>
          {name}
        </Text>
        <Since initDate={initDate} />
      </View>
      <View style={[AppTheme.row, styles.members]}>
        <View role="img" aria-label="Members">
          <Icon svgId={SvgIds.employee} size={iconSize('sm')} tint={colors.secondary} />
        </View>
        {members === undefined ? <Spinner /> : <Text style={AppTheme.textMedium}>{members}</Text>}
      </View>
      {!!platform && <Text style={AppTheme.title}>{platform.toUpperCase()}</Text>}
      <View>
        <Text style={AppTheme.textSmallMeta}>{t('analytics:usage')}</Text>
        <Text style={[AppTheme.titleJumbo, styles.usage]}>{usage ?? 0}</Text>
      </View>
      {!!lastActive && <LastActive lastActive={lastActive} />}
    </>
  );
}

/** Nothing while it loads. */
function useMemberCount(pin: string): number | undefined {
  const alert = useAlert();
  const [count, setCount] = useState<number>();
  // An effect event sees the latest alert without making it a dependency, so a new alert function
  // does not start another fetch. The count becomes 0 because undefined would leave the spinner
  // turning.
  const fail = useEffectEvent(() => {
    setCount(0);
    alert('Error Occured', 'Failed to load employees.');
  });
  useEffect(() => {
    // Belongs to one run of the effect. After a change of pin or an unmount, a late answer or
    // failure of the earlier fetch is dropped, so it cannot overwrite the newer count or raise an
    // alert.
    let isCurrent = true;
    // A company without employees may answer with nothing, which counts as 0.
    fetchEmployees(pin).then(
      (employees) => isCurrent && setCount(Object.keys(employees ?? {}).length),
      () => isCurrent && fail(),
    );
    return () => void (isCurrent = false);
  }, [pin]);
  return count;
}

const styles = StyleSheet.create({
  card: { padding: spacing('xl'), gap: spacing('lg') },
  members: { gap: spacing('sm') },
  usage: { color: colors.secondary },
});
