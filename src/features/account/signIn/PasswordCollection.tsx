import { type Ref, useRef, useState } from 'react';
import { Platform, StyleSheet, type TextInput } from 'react-native';
import { AppButton } from '@/components/buttons/AppButton';
import { useDialogTitleId } from '@/components/dialogs/dialogTitle';
import { HeaderBackIcon } from '@/components/screen/HeaderBackButton';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import type { Lookup } from '@/i18n';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { PasswordField, type PasswordFieldProps } from '../security/PasswordField';

interface PasswordCollectionProps {
  t: Lookup;
  fieldRef: Ref<TextInput>;
  email: string;
  /** An account is made: the password is entered twice. */
  isNew: boolean;
  loading: boolean;
  onBack: () => void;
  onForgot: () => void;
  onSubmit: (password: string, confirmation: string) => void;
}

export function PasswordCollection(props: PasswordCollectionProps) {
  const { t, fieldRef, email, isNew, loading, onBack, onForgot, onSubmit } = props;
  const [hidden, setHidden] = useState(true);
  // Typing draws nothing again but the field.
  const entered = useRef({ password: '', confirmation: '' });
  const confirmationField = useRef<TextInput>(null);
  const submit = () => {
    const { password, confirmation } = entered.current;
    if (!loading) onSubmit(password, confirmation);
  };
  return (
    <>
      <QuietSurface
        slop="small"
        accessibilityLabel={`${t('common:back')}, ${email}`}
        onPress={onBack}
        style={[AppTheme.row, styles.back]}
      >
        <HeaderBackIcon color={colors.highlight} />
        <Text id={useDialogTitleId()} numberOfLines={1} style={[AppTheme.titleLarge, styles.email]}>
          {email}
        </Text>
      </QuietSurface>
      <LoggedPasswordField
        innerRef={fieldRef}
        placeholder={t('common:password')}
        accessibilityLabel="password-input"
        event="ob_signup_password"
        hidden={hidden}
        onToggleHidden={() => setHidden(!hidden)}
        autoComplete={isNew ? 'new-password' : 'current-password'}
        returnKeyType={isNew ? 'next' : 'go'}
        onChangeText={(text) => (entered.current.password = text)}
        onSubmitEditing={isNew ? () => confirmationField.current?.focus() : submit}
      />
      {isNew ? (
        <LoggedPasswordField
          innerRef={confirmationField}
          placeholder={t('translation:confirm_password')}
          event="ob_signup_cfm_password"
          hidden={hidden}
          autoComplete={Platform.OS === 'web' ? 'new-password' : 'off'}
          returnKeyType="go"
          onChangeText={(text) => (entered.current.confirmation = text)}
          onSubmitEditing={submit}
        />
      ) : (
        <Text role="link" onPress={onForgot} style={[AppTheme.subtitleSmall, styles.forgot]}>
          {t('common:forgot_password')}
        </Text>
      )}
      <AppButton
        highlighted
        title={t(isNew ? 'common:sign_up' : 'common:login')}
        loading={loading}
        onPress={submit}
        style={isNew ? styles.button : styles.nearButton}
      />
    </>
  );
}

/** Logs its event when it is left with something in it. */
function LoggedPasswordField({ event, onChangeText, ...props }: PasswordFieldProps & { event: string }) {
  const text = useRef('');
  return (
    <PasswordField
      {...props}
      onChangeText={(entered) => {
        text.current = entered;
        onChangeText?.(entered);
      }}
      onBlur={() => {
        if (text.current.trim()) void logFirebaseEvent(event);
      }}
    />
  );
}

const styles = StyleSheet.create({
  // The close button stands beside it.
  back: { gap: 6, marginStart: -6, marginEnd: 44, marginBottom: spacing('sm') },
  email: { flexShrink: 1 },
  forgot: { alignSelf: 'flex-start', paddingVertical: spacing('md'), color: colors.highlight },
  button: { marginTop: spacing('xl') },
  nearButton: { marginTop: spacing('xs') },
});
