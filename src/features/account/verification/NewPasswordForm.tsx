import { useRef, useState } from 'react';
import { Platform, StyleSheet, type TextInput } from 'react-native';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import type { Lookup } from '@/i18n';
import { PasswordField } from '../security/PasswordField';
import { LinkTitle } from './LinkPage';

interface NewPasswordFormProps {
  t: Lookup;
  onChange: (password: string) => void;
  onConfirmationChange: (confirmation: string) => void;
  onSubmit: () => void;
}

export function NewPasswordForm({ t, onChange, onConfirmationChange, onSubmit }: NewPasswordFormProps) {
  const [hidden, setHidden] = useState(true);
  const confirmation = useRef<TextInput>(null);
  return (
    <>
      <LinkTitle title={t('verification:reset_password_title')} />
      <Text style={[AppTheme.textMedium, AppTheme.centerText]}>{t('verification:reset_password_message')}</Text>
      <PasswordField
        placeholder={t('common:password')}
        accessibilityLabel="password-input"
        containerStyle={styles.first}
        autoComplete="new-password"
        returnKeyType="next"
        hidden={hidden}
        onToggleHidden={() => setHidden(!hidden)}
        onChangeText={onChange}
        onSubmitEditing={() => confirmation.current?.focus()}
      />
      <PasswordField
        innerRef={confirmation}
        placeholder={t('translation:confirm_password')}
        autoComplete={Platform.OS === 'web' ? 'new-password' : 'off'}
        returnKeyType="go"
        hidden={hidden}
        onChangeText={onConfirmationChange}
        onSubmitEditing={onSubmit}
      />
    </>
  );
}

const styles = StyleSheet.create({ first: { marginTop: spacing('lg') } });
