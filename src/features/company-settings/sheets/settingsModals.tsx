import type { ComponentProps, ReactNode } from 'react';
import { ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { SavingLock } from '@/components/inputs/SavingLock';
import { SheetModal } from '@/components/sheets/SheetModal';
import type { SheetModalProps } from '@/components/sheets/sheetModalProps';
import { Text } from '@/components/text/Text';
import { AppTheme } from '@/components/theme';
import { t } from '@/i18n';
import { type SettingsFormProps, SettingsHost } from '../form/contract';
import { PayrollSettings } from '../payroll/PayrollSettings';
import { TimeClockSettings } from '../timeClock/TimeClockSettings';

/** While it saves, it cannot be closed. */
type SheetFrame = Pick<SheetModalProps, 'visible' | 'onRequestClose'>;

export const TimeClockSettingsModal = ({
  visible,
  onRequestClose,
  ...form
}: SheetFrame & ComponentProps<typeof TimeClockSettings>) => (
  <SettingsSheet visible={visible} onRequestClose={onRequestClose} title={t('company:time_clock_settings_title')}>
    <TimeClockSettings collapsed renderListHeader={() => message(t('company:time_clock_settings_message'))} {...form} />
  </SettingsSheet>
);

export const PayrollSettingsModal = ({ visible, onRequestClose, ...form }: SheetFrame & SettingsFormProps) => (
  <SettingsSheet visible={visible} onRequestClose={onRequestClose} title={t('company:payroll_settings')}>
    <PayrollSettings renderListHeader={() => message(t('company:payroll_settings_message'))} {...form} />
  </SettingsSheet>
);

/** As high as the screen, so that Save stands below the scrolling form. A stray drag cannot close it. */
const SettingsSheet = ({ title, children, ...sheet }: SheetFrame & { title: string; children: ReactNode }) => (
  <SheetModal
    {...sheet}
    tapToDismiss={Boolean(sheet.onRequestClose)}
    enablePanDownToClose={false}
    headerComponent={() => <ModalTitleHeader title={title} onRequestClose={sheet.onRequestClose} />}
  >
    <SavingLock style={AppTheme.flex}>
      <SettingsHost value={IN_SHEET}>{children}</SettingsHost>
    </SavingLock>
  </SheetModal>
);

const IN_SHEET = { inSheet: true, leaveFor: (go: () => void) => go() };

const message = (text: string) => <Text style={[AppTheme.textMeta, AppTheme.centerText]}>{text}</Text>;
