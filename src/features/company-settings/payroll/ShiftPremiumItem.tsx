import { useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { IconButton } from '@/components/buttons/IconButton';
import { useModalState } from '@/components/hooks/hooks';
import { SvgIds } from '@/components/icons/Icon';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { OptionsModal } from '@/components/pickers/OptionsModal';
import { InfoLabel } from '@/components/surfaces/labels';
import { Text } from '@/components/text/Text';
import { AppTheme, BORDER_RADIUS, colors, iconSize, spacing } from '@/components/theme';
import { clockText, startOfMinute } from '@/domain/dates/dates';
import { formatCurrencyForDatabase } from '@/domain/pay/money';
import { AppTimeInput } from '@/features/calendar/views';
import { t } from '@/i18n';
import { Choice, Pills, SettingInput, Weekdays } from '../form/controls';
import type { Premium, PremiumError } from './payrollValues';

const AMOUNTS = {
  percentIncrease: {
    label: 'common:percent_increase',
    description: 'company:shift_premium_percent_increase_desc',
    icon: SvgIds.percent,
  },
  wageIncrease: {
    label: 'common:flat_rate_increase',
    description: 'company:shift_premium_flat_rate_increase_desc',
    icon: SvgIds.wageIncrease,
  },
} as const;
type AmountKind = keyof typeof AMOUNTS;
type ScheduleKind = 'days' | 'time';

interface ShiftPremiumItemProps {
  shiftPremium: Premium;
  currencyCode?: string;
  error?: PremiumError;
  /** The kind of a premium that has no amount yet. */
  defaultPremiumSetting: AmountKind;
  onChange: (shiftPremium: Premium) => void;
  onDelete: () => void;
}

export function ShiftPremiumItem(props: ShiftPremiumItemProps) {
  const { shiftPremium: premium, currencyCode, error, onChange, onDelete } = props;
  const [kind, setKind] = useState(() => amountKindOf(premium) ?? props.defaultPremiumSetting);
  const [schedule, setSchedule] = useState(() => scheduleKindOf(premium));
  const [kindsVisible, toggleKinds] = useModalState();
  const { label, description, icon } = AMOUNTS[kind];
  const change = (changes: Partial<Premium>) => onChange({ ...premium, ...changes });

  const kindOption = (value: AmountKind) => ({
    value,
    text: t(AMOUNTS[value].label),
    onPress: () => {
      change({ [kind]: null });
      setKind(value);
    },
  });
  const scheduleChoice = (value: ScheduleKind) => ({
    selected: schedule === value,
    style: schedule !== value && styles.white,
    onPress: () => {
      if (schedule === value) return;
      change({ startTime: null, endTime: null, days: value === 'days' ? [] : null });
      setSchedule(value);
    },
  });
  const formatAmount = () => {
    if (premium.wageIncrease) change({ wageIncrease: formatCurrencyForDatabase(premium.wageIncrease, currencyCode) });
  };
  const timeInput = (field: 'startTime' | 'endTime', title: string) => (
    <AppTimeInput
      title={title}
      modalProps={{ anyDay: true }}
      time={premium[field] && `2020-01-01 ${premium[field]}`}
      onChangeTime={(time) => change({ [field]: clockText(startOfMinute(time)) })}
      inputProps={{ svgId: SvgIds.clock, error: error?.noTimes && !premium[field], containerStyle: AppTheme.flex }}
    />
  );
  return (
    <View style={[AppTheme.borderLight, styles.card]}>
      <View style={AppTheme.rowBetween}>
        <ButtonSmall
          lightStyle
          label={t(label)}
          onPress={toggleKinds(true)}
          style={styles.white}
          labelStyle={styles.kind}
        />
        <IconButton
          lightStyle
          icon={SvgIds.trash}
          size={iconSize('sm')}
          iconTint={colors.red}
          onPress={onDelete}
          style={styles.white}
        />
      </View>
      <Text style={AppTheme.textSmallMeta}>{t(description)}</Text>
      <View style={styles.fields}>
        <ModalTextInput
          numberInput={kind === 'percentIncrease' || 'money'}
          currency={currencyCode}
          TextInputComponent={SettingInput}
          keyboardType="decimal-pad"
          autoCapitalize="none"
          autoCorrect={false}
          svgId={icon}
          placeholder={t(label)}
          value={String(premium[kind] ?? '')}
          error={error?.noIncrease}
          onChangeText={(text) => change({ [kind]: text })}
          onBlur={formatAmount}
          onSubmitEditing={Keyboard.dismiss}
          containerStyle={styles.amount}
        />
        {(schedule === 'time' || Boolean(premium.startTime)) && (
          <View style={styles.times}>
            {timeInput('startTime', t('timeSheet:start_time'))}
            {timeInput('endTime', t('timeSheet:end_time'))}
          </View>
        )}
      </View>
      {schedule === 'days' && <Weekdays days={premium.days ?? []} onChange={(days) => change({ days })} />}
      <Pills>
        <Choice label={t('common:on_days')} {...scheduleChoice('days')} />
        <Choice label={t('common:between_times')} {...scheduleChoice('time')} />
      </Pills>
      {error?.noDays && error.noTimes && <InfoLabel text={t('errors:shift_premiums_no_days_or_times')} />}
      <OptionsModal
        closeOnPress
        visible={kindsVisible}
        onRequestClose={toggleKinds(false)}
        options={[kindOption('percentIncrease'), kindOption('wageIncrease')]}
      />
    </View>
  );
}

function amountKindOf({ wageIncrease, percentIncrease }: Premium): AmountKind | undefined {
  if (wageIncrease) return 'wageIncrease';
  return percentIncrease ? 'percentIncrease' : undefined;
}

function scheduleKindOf({ days, startTime, endTime }: Premium): ScheduleKind | undefined {
  if (days?.length) return 'days';
  return startTime && endTime ? 'time' : undefined;
}

const styles = StyleSheet.create({
  card: { padding: spacing('md'), gap: spacing('md'), borderRadius: BORDER_RADIUS, backgroundColor: colors.bg },
  white: { backgroundColor: colors.white, borderColor: colors.white },
  kind: { textTransform: 'capitalize' },
  fields: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing('lg') },
  amount: { flexGrow: 1, flexShrink: 1, flexBasis: 150 },
  times: { flexDirection: 'row', flexGrow: 2, flexShrink: 1, flexBasis: 270, gap: spacing('lg') },
});
