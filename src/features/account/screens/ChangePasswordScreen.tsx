import { useRef, useState } from 'react';
import { StyleSheet, type TextInput } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { useWrite } from '@/components/dialogs/useWrite';
import { AppButton } from '@/components/buttons/AppButton';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import type { BoundLookup } from '@/i18n';
import { withNamespaces } from '@/i18n/withNamespaces';
import { changePassword } from '../operations/passwords';
import { AccountCard, AccountChanged } from '../security/AccountCard';
import { authFailure } from '../security/authFailure';
import { AuthModal, useAuthModal } from '../security/AuthModal';
import { PasswordField } from '../security/PasswordField';
import { needsRecentSignIn, useProvider } from '../security/recentSignIn';

function ChangePassword({ t }: { t: BoundLookup<'account'> }) {
  const alert = useAlert();
  // An account made with Apple or Google gets its first password here.
  const hasPassword = !useProvider();
  const passwords = useRef({ old: '', new: '', confirm: '' });
  const [hidden, setHidden] = useState(true);
  const { busy, write } = useWrite();
  const [done, setDone] = useState(false);
  const { authModal, openAuthModal } = useAuthModal(t);
  const newField = useRef<TextInput>(null);
  const confirmField = useRef<TextInput>(null);

  const changePasswordState = (field: keyof typeof passwords.current) => (text: string) => {
    passwords.current[field] = text;
  };

  const confirmPasswordChange = async () => {
    const { old, new: password, confirm } = passwords.current;
    if ((hasPassword && !old) || !password || !confirm) {
      alert(t('common:incomplete'), t('translation:sign_up_incomplete_message'));
      return;
    }
    if (password !== confirm) {
      alert(t('common:incomplete'), t('translation:sign_up_failure_message'));
      return;
    }
    const change = () => changePassword(hasPassword ? old : undefined, password);
    const explain = (error: unknown) =>
      needsRecentSignIn(error) ? openAuthModal() : authFailure('errors:common_title')(error);
    if (await write(change, { failure: explain })) setDone(true);
  };

  if (done) {
    return (
      <AccountCard>
        <AccountChanged title={t('password_updated_title')} message={t('password_updated_message')} />
      </AccountCard>
    );
  }
  return (
    <AccountCard>
      <QuietSurface slop="large" onPress={() => setHidden(!hidden)} style={[AppTheme.row, styles.toggle]}>
        <Icon svgId={hidden ? SvgIds.hidePassword : SvgIds.showPassword} tint={colors.highlight} />
        <Text style={[AppTheme.subtitleSmall, styles.toggleText]}>
          {t(hidden ? 'common:show_password' : 'common:hide_password')}
        </Text>
      </QuietSurface>
      {hasPassword && (
        <PasswordField
          placeholder={t('common:old_password')}
          autoComplete="current-password"
          returnKeyType="next"
          hidden={hidden}
          onChangeText={changePasswordState('old')}
          onSubmitEditing={() => newField.current?.focus()}
        />
      )}
      <PasswordField
        innerRef={newField}
        placeholder={t('common:new_password')}
        autoComplete="new-password"
        returnKeyType="next"
        hidden={hidden}
        onChangeText={changePasswordState('new')}
        onSubmitEditing={() => confirmField.current?.focus()}
      />
      <PasswordField
        innerRef={confirmField}
        placeholder={t('translation:confirm_password')}
        autoComplete="new-password"
        returnKeyType="go"
        hidden={hidden}
        onChangeText={changePasswordState('confirm')}
        onSubmitEditing={confirmPasswordChange}
      />
      <AppButton
        highlighted
        title={t('common:confirm')}
        loading={busy}
        onPress={confirmPasswordChange}
        style={styles.button}
      />
      <AuthModal {...authModal} onAuthSuccess={() => void confirmPasswordChange()} />
    </AccountCard>
  );
}

export const ChangePasswordScreen = withNamespaces('account')(ChangePassword);

const styles = StyleSheet.create({
  toggle: { alignSelf: 'flex-end', gap: spacing('sm') },
  toggleText: { color: colors.highlight },
  button: { marginTop: spacing('xl') },
});
