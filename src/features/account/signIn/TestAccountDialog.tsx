import { StyleSheet, View } from 'react-native';
import { AppCenterModal } from '@/components/dialogs/AppCenterModal';
import { Avatar } from '@/components/people/Avatar';
import { ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { RowSurface } from '@/components/surfaces/RowSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, AUTH_MAX_CONTAINER_WIDTH, avatarSize, spacing } from '@/components/theme';
import { t } from '@/i18n';
import type { Provider, TestAccount } from '../operations/testAccounts';

const accounts: readonly TestAccount[] = [
  { name: 'Amara Okafor', email: 'amara@people.example' },
  { name: 'Ben Hartley', email: 'ben@people.example' },
  { name: 'Ella Byrne', email: 'ella@people.example' },
  { name: 'Daniel Cho', email: 'daniel@people.example' },
];

interface TestAccountDialogProps {
  visible: boolean;
  provider: Provider;
  /** Gets nothing when the dialog is closed. */
  onAnswer: (account: TestAccount | null) => void;
}

/** For whoever tries the system on their own machine, hence the English note. */
export function TestAccountDialog({ visible, provider, onAnswer }: TestAccountDialogProps) {
  const close = () => onAnswer(null);
  const title = t(provider === 'apple' ? 'login:sign_in_with_apple' : 'login:sign_in_with_google');
  return (
    <AppCenterModal
      visible={visible}
      tapToDismiss
      onRequestClose={close}
      containerStyle={styles.box}
      headerComponent={() => <ModalTitleHeader title={title} onRequestClose={close} />}
    >
      <Text style={[AppTheme.textSmallMeta, styles.note]}>Test accounts on this machine</Text>
      {accounts.map((account) => (
        <RowSurface key={account.email} onPress={() => onAnswer(account)} style={[AppTheme.row, styles.account]}>
          <Avatar explicitName={account.name} size={avatarSize('sm')} />
          <View style={AppTheme.flex}>
            <Text style={AppTheme.subtitleMedium}>{account.name}</Text>
            <Text numberOfLines={1} style={AppTheme.textSmallMeta}>
              {account.email}
            </Text>
          </View>
        </RowSurface>
      ))}
      <View style={styles.end} />
    </AppCenterModal>
  );
}

const styles = StyleSheet.create({
  box: { maxWidth: AUTH_MAX_CONTAINER_WIDTH },
  note: { paddingHorizontal: spacing('lg'), paddingTop: spacing('md'), paddingBottom: spacing('xs') },
  account: { gap: spacing('md'), minHeight: 56, paddingHorizontal: spacing('lg'), paddingVertical: spacing('sm') },
  end: { height: spacing('sm') },
});
