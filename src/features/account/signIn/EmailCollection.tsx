import { type Ref, useState } from 'react';
import { StyleSheet, type TextInput } from 'react-native';
import { AppButton } from '@/components/buttons/AppButton';
import { useDialogTitleId } from '@/components/dialogs/dialogTitle';
import { SvgIds } from '@/components/icons/Icon';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { Text } from '@/components/text/Text';
import { emailInput } from '@/components/inputs/TextInput';
import { AppTheme, spacing } from '@/components/theme';
import type { Lookup } from '@/i18n';

interface EmailCollectionProps {
  t: Lookup;
  fieldRef: Ref<TextInput>;
  initialEmail: string;
  /** The address is being looked up and stays as it is. */
  loading: boolean;
  onSubmit: (email: string) => void;
}

export function EmailCollection(props: EmailCollectionProps) {
  const { t, fieldRef, initialEmail, loading, onSubmit } = props;
  const [email, setEmail] = useState(initialEmail);
  const submit = () => {
    if (!loading) onSubmit(email);
  };
  return (
    <>
      <Text id={useDialogTitleId()} role="heading" numberOfLines={2} style={[AppTheme.titleLarge, styles.title]}>
        {t('login:sign_in_with_email')}
      </Text>
      <ModalTextInput
        innerRef={fieldRef}
        svgId={SvgIds.mail}
        placeholder={t('common:email')}
        accessibilityLabel="username-input"
        {...emailInput}
        returnKeyType="next"
        blurOnSubmit={false}
        value={email}
        onChangeText={(text) => !loading && setEmail(text)}
        onSubmitEditing={submit}
      />
      <AppButton highlighted title={t('common:next')} loading={loading} onPress={submit} style={styles.button} />
    </>
  );
}

const styles = StyleSheet.create({
  // The close button stands beside it.
  title: { marginEnd: 44 },
  button: { marginTop: spacing('xl') },
});
