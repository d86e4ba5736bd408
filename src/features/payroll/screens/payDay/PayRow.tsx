import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { LoadingPlaceholder } from '@/components/feedback/LoadingPlaceholder';
import { Avatar } from '@/components/people/Avatar';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { CurrencyText } from '@/components/text/CurrencyText';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, HORIZONTAL_PADDING, spacing } from '@/components/theme';
import type { Employee } from '@/domain/records/people';
import { formatHours } from '@/domain/utils/format';
import { t } from '@/i18n';
import { PayButton } from '../../marking/PayButton';
import { type PaidRange, usePayMark } from '../../marking/usePayMark';

/** The figures come one by one, so that marking somebody else does not render this row. */
interface PayRowProps {
  member: Employee;
  hasWage: boolean;
  isPaid: boolean;
  duration?: number;
  cost?: number;
  /** Everything stands in one line. */
  isWide: boolean;
  getPaidRange: (userId: string) => PaidRange;
  onSetWage: (userId: string) => void;
  onBreakdown: (userId: string) => void;
}

export const PayRow = memo(function Row(props: PayRowProps) {
  const { member, isPaid, isWide } = props;
  const { busy, mark } = usePayMark();
  const button = props.hasWage ? (
    <PayButton
      isPaid={isPaid}
      loading={busy}
      onPress={() => void mark(() => props.getPaidRange(member.id), !isPaid)}
      buttonStyle={styles.button}
    />
  ) : (
    <ButtonSmall
      label={t('common:set_wage')}
      onPress={() => props.onSetWage(member.id)}
      style={[styles.button, styles.dark]}
    />
  );
  return (
    <View role="group" aria-label={member.name} style={[styles.row, isWide && AppTheme.row]}>
      <View style={[styles.line, isWide && AppTheme.flex]}>
        <Avatar user={member} size={32} />
        <Text numberOfLines={1} style={[AppTheme.subtitleMedium, AppTheme.flex]}>
          {member.name}
        </Text>
        {!isWide && button}
      </View>
      <View style={styles.line}>
        <View style={[styles.pill, isWide ? styles.widePill : AppTheme.flex, isPaid && styles.paid]}>
          <Text style={[AppTheme.flexGrow, isPaid ? styles.accent : AppTheme.textSmallMeta]}>
            {isPaid ? 'Paid' : 'Unpaid'}
          </Text>
          <Text style={AppTheme.subtitle}>{formatHours(props.duration, t)}</Text>
          <Text aria-hidden style={AppTheme.textSmallMeta}>
            •
          </Text>
          <CurrencyText value={props.cost} style={AppTheme.subtitle} />
        </View>
        <QuietSurface slop="large" onPress={() => props.onBreakdown(member.id)}>
          <Text style={styles.accent}>{t('common:show_breakdown')}</Text>
        </QuietSurface>
        {isWide && button}
      </View>
    </View>
  );
});

const NAME_WIDTHS = [96, 84, 78, 92, 104];

/** Stand in for the rows until the hours have come. */
export const PayRowPlaceholders = ({ isWide }: { isWide: boolean }) =>
  NAME_WIDTHS.map((width) => {
    const button = <LoadingPlaceholder loading width={96} height={32} style={styles.round} />;
    return (
      <View key={width} style={[styles.row, isWide && AppTheme.row]}>
        <View style={[styles.line, isWide && AppTheme.flex]}>
          <LoadingPlaceholder loading width={32} height={32} style={styles.round} />
          <View style={AppTheme.flex}>
            <LoadingPlaceholder loading width={width} height={16} />
          </View>
          {!isWide && button}
        </View>
        <View style={styles.line}>
          <LoadingPlaceholder loading height={32} style={[styles.round, isWide ? styles.widePill : AppTheme.flex]} />
          <LoadingPlaceholder loading width={96} height={14} />
          {isWide && button}
        </View>
      </View>
    );
  });

const styles = StyleSheet.create({
  row: {
    ...AppTheme.borderLightBottom,
    gap: spacing('sm'),
    paddingHorizontal: HORIZONTAL_PADDING,
    paddingVertical: 10,
    backgroundColor: colors.white,
  },
  line: { ...AppTheme.row, gap: spacing('md') },
  button: { minWidth: 96, justifyContent: 'center' },
  dark: { backgroundColor: colors.darkGrey },
  pill: {
    ...AppTheme.smallGreyButton,
    flexWrap: 'wrap',
    columnGap: 6,
    paddingVertical: 0,
    alignContent: 'center',
    backgroundColor: colors.bg,
  },
  widePill: { minWidth: 240 },
  round: { borderRadius: 16 },
  paid: { backgroundColor: colors.highlightFaded },
  accent: { ...AppTheme.subtitleSmall, color: colors.highlight },
});
