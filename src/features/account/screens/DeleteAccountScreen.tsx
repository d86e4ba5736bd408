import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useAlert } from '@/components/alert';
import { AppButton } from '@/components/AppButton';
import { Text } from '@/components/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { firebaseErrorToMessage } from '@/domain/errors';
import type { BoundLookup } from '@/i18n';
import { withNamespaces } from '@/i18n/withNamespaces';
import { callFunction } from '@/services/firebase/functions';
import { useAppSelector } from '@/store/hooks';
import { isOwner } from '@/store/selectors';
import { deAuth } from '../operations/signOut';
import { AccountCard } from '../security/AccountCard';
import { AuthModal, useAuthModal } from '../security/AuthModal';
import { needsRecentSignIn } from '../security/recentSignIn';

function DeleteAccount({ t }: { t: BoundLookup<'account'> }) {
  const alert = useAlert();
  const ownsCompany = useAppSelector(isOwner);
  const [loading, setLoading] = useState(false);
  const { authModal, openAuthModal } = useAuthModal(t);

  const handleDeleteAccount = async () => {
    setLoading(true);
    try {
      await callFunction('deleteAccount');
      await deAuth();
    } catch (error) {
      if (needsRecentSignIn(error)) openAuthModal();
      else alert(t('errors:common_title'), firebaseErrorToMessage(error, t));
    }
    setLoading(false);
  };
  const confirmDelete = () =>
    alert(t('confirm_delete_account_title'), t('confirm_delete_account_message'), [
      { text: t('common:yes'), style: 'destructive', onPress: () => void handleDeleteAccount() },
      { text: t('common:no') },
    ]);

  return (
    <AccountCard>
      <Text style={AppTheme.textMedium}>
        {t(ownsCompany ? 'owner_delete_account_description' : 'delete_account_description')}
      </Text>
      <AppButton
        title={t('delete_account_now')}
        titleStyle={styles.red}
        spinnerColor={colors.red}
        loading={loading}
        onPress={confirmDelete}
        style={styles.button}
      />
      <AuthModal {...authModal} onAuthSuccess={() => void handleDeleteAccount()} />
    </AccountCard>
  );
}

export const DeleteAccountScreen = withNamespaces('account')(DeleteAccount);

const styles = StyleSheet.create({
  button: { marginTop: spacing('xl') },
  red: { color: colors.red },
});
