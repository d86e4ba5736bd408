import type { ComponentProps } from 'react';
import { TitledSheet } from '@/components/sheets/TitledSheet';
import { Text } from '@/components/text/Text';
import { AppTheme } from '@/components/theme';
import { t } from '@/i18n';
import { type SettingsFormProps, SettingsHost } from '../form/contract';
import { PayrollSettings } from '../payroll/PayrollSettings';
import { TimeClockSettings } from '../timeClock/TimeClockSettings';

type SheetProps = Pick<ComponentProps<typeof TitledSheet>, 'visible' | 'onRequestClose'>;

export const TimeClockSettingsModal = ({
  visible,
  onRequestClose,
  ...form
}: SheetProps & ComponentProps<typeof TimeClockSettings>) => (
  <TitledSheet visible={visible} onRequestClose={onRequestClose} title={t('company:time_clock_settings_title')}>
    <SettingsHost value={IN_SHEET}>
      <TimeClockSettings
        collapsed
        renderListHeader={() => message(t('company:time_clock_settings_message'))}
        {...form}
      />
    </SettingsHost>
  </TitledSheet>
);

export const PayrollSettingsModal = ({ visible, onRequestClose, ...form }: SheetProps & SettingsFormProps) => (
  <TitledSheet visible={visible} onRequestClose={onRequestClose} title={t('company:payroll_settings')}>
    <SettingsHost value={IN_SHEET}>
      <PayrollSettings renderListHeader={() => message(t('company:payroll_settings_message'))} {...form} />
    </SettingsHost>
  </TitledSheet>
);

const IN_SHEET = { inSheet: true };

const message = (text: string) => <Text style={[AppTheme.textMeta, AppTheme.centerText]}>{text}</Text>;
