import { StyleSheet } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { useWrite } from '@/components/dialogs/useWrite';
import { AppButton } from '@/components/buttons/AppButton';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { checkForIsOwner } from '@/domain/company/people';
import type { BoundLookup } from '@/i18n';
import { withNamespaces } from '@/i18n/withNamespaces';
import { authentication } from '@/services/firebase/auth';
import { callFunction } from '@/services/firebase/functions';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getActiveUser, getUsersCompanies } from '@/store/selectors/getters';
import { reloadUser } from '../operations/emailLinks';
import { deAuth } from '../operations/signOut';
import { AccountCard } from '../security/AccountCard';
import { authFailure } from '../security/authFailure';
import { AuthModal, useAuthModal } from '../security/AuthModal';
import { needsRecentSignIn } from '../security/recentSignIn';

function DeleteAccount({ t }: { t: BoundLookup<'account'> }) {
  const dispatch = useAppDispatch();
  const alert = useAlert();
  // Their company ends with the account, whichever company they are in.
  const ownsCompany = useAppSelector((state) =>
    Object.values(getUsersCompanies(state)).some((company) => checkForIsOwner(company, getActiveUser(state).id)),
  );
  const { busy, write } = useWrite();
  const { authModal, openAuthModal } = useAuthModal(t);

  const deleteAccount = async () => {
    try {
      await callFunction('deleteAccount');
      await deAuth();
    } catch (error) {
      // When only the answer was lost, this finds the account gone and signs the person out.
      await dispatch(reloadUser()).catch(() => {});
      if (authentication().currentUser) throw error;
    }
  };
  const explain = (error: unknown) =>
    needsRecentSignIn(error) ? openAuthModal() : authFailure('errors:common_title')(error);
  const handleDeleteAccount = () => void write(deleteAccount, { failure: explain });
  const confirmDelete = () =>
    alert(t('confirm_delete_account_title'), t('confirm_delete_account_message'), [
      { text: t('common:yes'), style: 'destructive', onPress: handleDeleteAccount },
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
        loading={busy}
        onPress={confirmDelete}
        style={styles.button}
      />
      <AuthModal {...authModal} onAuthSuccess={handleDeleteAccount} />
    </AccountCard>
  );
}

export const DeleteAccountScreen = withNamespaces('account')(DeleteAccount);

const styles = StyleSheet.create({
  button: { marginTop: spacing('xl') },
  red: { color: colors.red },
});
