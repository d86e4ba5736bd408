import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { AppCenterModal } from '@/components/dialogs/AppCenterModal';
import { ConfirmCancelButtons } from '@/components/dialogs/dialogButtons';
import { ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { useFormWrite } from '@/components/dialogs/useWrite';
import { type DialogFrame, withFreshStart } from '@/components/dialogs/withFreshStart';
import { SvgIds } from '@/components/icons/Icon';
import { QuantitySelector } from '@/components/inputs/QuantitySelector';
import { SavingLock } from '@/components/inputs/SavingLock';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { isRTL } from '@/components/theme/direction';
import { toDay, yearOf } from '@/domain/dates/dates';
import type { TimeOffUnit } from '@/domain/records/timeOff';
import { generateUid } from '@/domain/utils/ids';
import { t } from '@/i18n';

interface BalanceSelectorProps extends DialogFrame {
  timeUnit: TimeOffUnit;
  /** Books the amount. All tries of one opening come with the same id, so that only the last amount counts. */
  onConfirm: (amount: number, grantId: string) => Promise<void>;
}

export const TimeOffBalanceSelectorModal = withFreshStart(function BalanceSelector(props: BalanceSelectorProps) {
  const { timeUnit, onConfirm, ...dialog } = props;
  const [amount, setAmount] = useState(0);
  const [grantId] = useState(() => generateUid());
  const { busy, write } = useFormWrite(dialog);
  const confirm = () => write(() => onConfirm(amount, grantId));
  return (
    <SmallDialog {...dialog} title={t(`timeOff:adjust_${timeUnit}`)} loading={busy} onConfirm={confirm}>
      <SavingLock style={styles.centred}>
        <QuantitySelector allowNegative text={amount} onChange={setAmount} />
      </SavingLock>
    </SmallDialog>
  );
});

interface PeriodSelectProps extends DialogFrame {
  year: number;
  formatPeriod: (year: number) => string;
  onYearSelect: (year: number) => void;
}

const MIN_YEAR = 1990;

export const PeriodSelect = withFreshStart(function PeriodSelect(props: PeriodSelectProps) {
  const { year, formatPeriod, onYearSelect, ...dialog } = props;
  const [shown, setShown] = useState(year);
  return (
    <SmallDialog {...dialog} title={t('common:select_period')} onConfirm={() => onYearSelect(shown)}>
      <Text aria-live="polite" style={[AppTheme.titleExtraLarge, AppTheme.centerText]}>
        {formatPeriod(shown)}
      </Text>
      <View style={styles.steps}>
        <ButtonSmall
          lightStyle
          label={t('common:prev')}
          svgId={isRTL ? SvgIds.arrowRight : SvgIds.arrowLeft}
          onPress={() => setShown(Math.max(MIN_YEAR, shown - 1))}
        />
        <ButtonSmall
          lightStyle
          rightIcon
          label={t('common:next')}
          svgId={isRTL ? SvgIds.arrowLeft : SvgIds.arrowRight}
          onPress={() => setShown(Math.min(yearOf(toDay()), shown + 1))}
        />
      </View>
    </SmallDialog>
  );
});

interface SmallDialogProps extends DialogFrame {
  title: string;
  loading?: boolean;
  onConfirm: () => void;
  children: ReactNode;
}

const SmallDialog = ({ title, loading, onConfirm, children, ...dialog }: SmallDialogProps) => (
  <AppCenterModal
    {...dialog}
    tapToDismiss
    containerStyle={styles.box}
    headerComponent={() => <ModalTitleHeader title={title} onRequestClose={dialog.onRequestClose} />}
  >
    <View style={styles.content}>
      {children}
      <ConfirmCancelButtons loading={loading} onConfirm={onConfirm} onCancel={dialog.onRequestClose} />
    </View>
  </AppCenterModal>
);

const styles = StyleSheet.create({
  box: { maxWidth: 350 },
  content: { gap: spacing('lg'), padding: spacing('lg') },
  centred: { alignSelf: 'center' },
  steps: { flexDirection: 'row', justifyContent: 'center', gap: spacing('sm') },
});
