import { useState } from 'react';
import { LayoutAnimation, Platform, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AppButton } from '@/components/buttons/AppButton';
import { useAlert } from '@/components/dialogs/alert';
import { SheetScrollView } from '@/components/sheets/sheetViews';
import { TitledSheet } from '@/components/sheets/TitledSheet';
import { PressSurface } from '@/components/surfaces/PressSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, BORDER_RADIUS, colors, spacing } from '@/components/theme';
import { PayPeriods } from '@/domain/constants';
import type { PayPeriodSettings } from '@/domain/records/dateRange';
import { t } from '@/i18n';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import type { Placement } from '../form/contract';
import { CutOffControl } from './CutOffControl';
import { defaultCutOffs, toPayPeriodSettings } from './payPeriodChoice';

interface PayPeriodSelectModalProps {
  visible: boolean;
  /** The owner saves the choice and hides the sheet. */
  onSubmit: (settings: PayPeriodSettings) => void;
  /** Without it the sheet cannot be dismissed. */
  onClose?: () => void;
  placement: Placement;
  loading?: boolean;
}

const KINDS = [
  [PayPeriods.WEEKLY, 'common:weekly'],
  [PayPeriods.BI_WEEKLY, 'common:bi_weekly'],
  [PayPeriods.TWICE_MONTHLY, 'common:twice_monthly'],
  [PayPeriods.MONTHLY, 'common:monthly'],
  [PayPeriods.BEFORE_END_OF_MONTH, 'common:beforeEndOfMonth'],
] as const;

/** Asks for the kind of pay period and its cut-off, and remembers them between two openings. */
export function PayPeriodSelectModal({ visible, onSubmit, onClose, placement, loading }: PayPeriodSelectModalProps) {
  const alert = useAlert();
  const { bottom } = useSafeAreaInsets();
  const [payPeriod, setPayPeriod] = useState<PayPeriods>();
  const [choices, setChoices] = useState(defaultCutOffs);

  const choose = (kind: PayPeriods) => {
    if (Platform.OS === 'ios') LayoutAnimation.easeInEaseOut();
    setPayPeriod(payPeriod ? undefined : kind);
  };
  const confirm = (kind: PayPeriods) => {
    const settings = toPayPeriodSettings(kind, choices);
    if (!settings) return alert(t('company:invalid_pay_period_title'), t('company:invalid_pay_period_message'));
    onSubmit(settings);
    trackAmplitude(AmplitudeEvents.configure_pay_period, { time: kind, placement });
  };
  return (
    // Android would take a turn of the wheel for a drag of the sheet.
    <TitledSheet
      enableContentPanningGesture={false}
      visible={visible}
      title={t('common:pay_period')}
      onRequestClose={onClose}
    >
      <SheetScrollView contentContainerStyle={[styles.content, { paddingBottom: bottom + spacing('lg') }]}>
        {!payPeriod && <Text style={[AppTheme.textMeta, styles.hint]}>{t('tutorial:choose_pay_period')}</Text>}
        {KINDS.filter(([kind]) => !payPeriod || kind === payPeriod).map(([kind, title]) => (
          <PayPeriodItem key={kind} title={t(title)} selected={kind === payPeriod} onPress={() => choose(kind)} />
        ))}
        {payPeriod && (
          <>
            <CutOffControl
              payPeriod={payPeriod}
              choices={choices}
              onChange={(changes) => setChoices((held) => ({ ...held, ...changes }))}
            />
            <AppButton highlighted title={t('common:confirm')} loading={loading} onPress={() => confirm(payPeriod)} />
          </>
        )}
      </SheetScrollView>
    </TitledSheet>
  );
}

const PayPeriodItem = ({ title, selected, onPress }: { title: string; selected: boolean; onPress: () => void }) => (
  <PressSurface
    onPress={onPress}
    style={[AppTheme.row, AppTheme.borderLight, styles.item, selected && styles.selected]}
  >
    <Text style={[AppTheme.subtitleMedium, AppTheme.flex, !selected && AppTheme.centerText]}>{title}</Text>
    {selected && <Text style={[AppTheme.subtitleSmall, styles.change]}>{t('common:change')}</Text>}
  </PressSurface>
);

const styles = StyleSheet.create({
  content: { padding: spacing('lg'), gap: spacing('sm') },
  hint: { marginBottom: spacing('sm') },
  item: { padding: spacing('lg'), gap: spacing('sm'), borderRadius: BORDER_RADIUS, backgroundColor: colors.bg },
  selected: { backgroundColor: colors.highlightFaded, borderColor: colors.highlight },
  change: { color: colors.highlight },
});
