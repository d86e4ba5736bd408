import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppButton } from '@/components/buttons/AppButton';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { AppCenterModal } from '@/components/dialogs/AppCenterModal';
import { withFreshStart } from '@/components/dialogs/withFreshStart';
import { useDelayedFocus } from '@/components/hooks/useDelayedFocus';
import { SvgIds } from '@/components/icons/Icon';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { defaultLayoutAnimation } from '@/components/motion/animations';
import { Text } from '@/components/text/Text';
import { AppTheme, AUTH_MAX_CONTAINER_WIDTH, colors, spacing } from '@/components/theme';
import type { StatPayEntry } from '@/domain/records/holiday';
import { AvatarList } from '@/features/employees/views';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';
import { readAmount, type StatPayValues } from './holidayForm';

export interface StatPayRequest {
  employeeIds: string[];
  /** The entry to change. */
  statPayData?: StatPayEntry;
}

interface HolidayStatPayModalProps {
  visible: boolean;
  data?: StatPayRequest;
  onRequestClose: () => void;
  onSubmit: (employeeIds: string[], values: StatPayValues) => void;
  onRemove: (employeeIds: string[]) => void;
}

const KINDS = {
  hours: { title: 'common:hours', field: 'common:hours_at_regular_pay', icon: SvgIds.clock },
  flatAmount: { title: 'common:flat_amount', field: 'common:flat_amount', icon: SvgIds.wageIncrease },
} as const;
type Kind = keyof typeof KINDS;

/** Enters the holiday pay of one or several people. */
export const HolidayStatPayModal = withFreshStart(function HolidayStatPay(props: HolidayStatPayModalProps) {
  const { visible, onRequestClose, onSubmit, onRemove } = props;
  const [{ employeeIds, statPayData }] = useState<StatPayRequest>(props.data ?? { employeeIds: [] });
  const [kind, setKind] = useState<Kind>(statPayData?.flatAmount ? 'flatAmount' : 'hours');
  const [text, setText] = useState(statPayData?.[kind] ?? '');
  const [isRefused, setRefused] = useState(false);

  const type = (typed: string) => {
    setText(typed);
    setRefused(false);
  };
  const choose = (chosen: Kind) => {
    defaultLayoutAnimation();
    setKind(chosen);
    type('');
  };
  const save = () => {
    const amount = readAmount(text);
    if (amount) onSubmit(employeeIds, { [kind]: amount });
    else setRefused(true);
  };

  const title = t('common:enter_stat_pay');
  return (
    <AppCenterModal
      tapToDismiss
      keyboardAware
      label={title}
      {...{ visible, onRequestClose }}
      containerStyle={styles.box}
    >
      <View style={styles.card}>
        <View style={AppTheme.rowBetween}>
          <Text role="heading" style={[AppTheme.titleLarge, AppTheme.flex]}>
            {title}
          </Text>
          <ButtonSmall
            lightStyle
            label={t('common:remove')}
            labelStyle={styles.remove}
            onPress={() => onRemove(employeeIds)}
          />
        </View>
        <AvatarList userIds={employeeIds} />
        <View role="radiogroup" style={styles.kinds}>
          {(['hours', 'flatAmount'] as const).map((option) => (
            <ButtonSmall
              key={option}
              role="radio"
              aria-checked={option === kind}
              lightStyle={option !== kind}
              label={t(KINDS[option].title)}
              onPress={() => choose(option)}
            />
          ))}
        </View>
        <AmountField key={kind} kind={kind} value={text} error={isRefused} onChangeText={type} onSubmitEditing={save} />
        <AppButton highlighted title={t('common:save')} onPress={save} />
      </View>
    </AppCenterModal>
  );
});

interface AmountFieldProps {
  kind: Kind;
  value: string;
  error: boolean;
  onChangeText: (text: string) => void;
  onSubmitEditing: () => void;
}

const AmountField = ({ kind, ...field }: AmountFieldProps) => (
  <ModalTextInput
    {...field}
    numberInput={kind === 'flatAmount' && 'money'}
    currency={useAppSelector((state) => getCompany(state).currencyCode)}
    innerRef={useDelayedFocus()}
    placeholder={t(KINDS[kind].field)}
    svgId={KINDS[kind].icon}
    keyboardType="decimal-pad"
  />
);

const styles = StyleSheet.create({
  box: { maxWidth: AUTH_MAX_CONTAINER_WIDTH },
  card: { gap: spacing('lg'), padding: spacing('lg') },
  kinds: { ...AppTheme.row, gap: spacing('sm') },
  remove: { color: colors.red },
});
