import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { LoadingPlaceholder } from '@/components/feedback/LoadingPlaceholder';
import { Checkbox } from '@/components/inputs/Checkbox';
import { Avatar } from '@/components/people/Avatar';
import { RowSurface } from '@/components/surfaces/RowSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import type { Employee } from '@/domain/records/people';
import type { TimeOffPolicy } from '@/domain/records/timeOff';
import { userBalanceForPolicy } from '@/domain/timeOff/balances';
import { deviceNumber } from '@/domain/utils/format';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getTimeOffBalances } from '@/store/selectors';

interface BalanceRowProps {
  member: Employee;
  policy: TimeOffPolicy;
  day: string;
  selected: boolean;
  /** Makes it a row to tick. */
  onToggle?: (userId: string) => void;
}

export const BalanceRow = memo(function BalanceRow({ member, policy, day, selected, onToggle }: BalanceRowProps) {
  const balance = useAppSelector((state) => userBalanceForPolicy(getTimeOffBalances(state), policy, member.id, day));
  const isLoaded = useAppSelector((state) => state.timeOff.balancesLoaded);
  const content = (
    <>
      <Avatar user={member} size={30} />
      <Text numberOfLines={1} style={[AppTheme.subtitleMedium, AppTheme.flex]}>
        {member.name}
      </Text>
      <LoadingPlaceholder loading={!isLoaded} width={40} height={20}>
        <Text style={[AppTheme.subtitleLarge, !!onToggle && styles.signed]}>
          {deviceNumber.format(balance)}
          {!onToggle && <Text style={AppTheme.textSmallMeta}>{` ${t(`common:${policy.timeUnit}`)}`}</Text>}
        </Text>
      </LoadingPlaceholder>
    </>
  );
  if (!onToggle) return <View style={styles.row}>{content}</View>;
  return (
    <RowSurface role="checkbox" aria-checked={selected} onPress={() => onToggle(member.id)} style={styles.row}>
      <Checkbox active={selected} />
      {content}
    </RowSurface>
  );
});

const styles = StyleSheet.create({
  row: { ...AppTheme.listItem, ...AppTheme.borderLightBottom, gap: spacing('md') },
  signed: { writingDirection: 'ltr' },
});
