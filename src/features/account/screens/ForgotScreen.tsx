import { type RouteProp, useRoute } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AnimatedCheck } from '@/components/animations/AnimatedCheck';
import { useWrite } from '@/components/dialogs/useWrite';
import { AppButton } from '@/components/buttons/AppButton';
import { AppGradient } from '@/components/surfaces/AppGradient';
import { KeyboardScrollView } from '@/components/keyboard/KeyboardScrollView';
import { onInk } from '@/components/theme/surface';
import { startAligned } from '@/components/text/startAligned';
import { Text } from '@/components/text/Text';
import { emailInput, TextInput } from '@/components/inputs/TextInput';
import {
  AppTheme,
  AUTH_MAX_CONTAINER_WIDTH,
  colors,
  getHeaderHeight,
  HORIZONTAL_PADDING,
  spacing,
} from '@/components/theme';
import { useSupportMail } from '@/components/dialogs/useSupportMail';
import type { BoundLookup } from '@/i18n';
import { withNamespaces } from '@/i18n/withNamespaces';
import type { Routes } from '@/services/navigation/routes';
import { resetPassword } from '../operations/emailLinks';
import { authFailure } from '../security/authFailure';
import { useBackToApp } from '../verification/useBackToApp';

type Props = { t: BoundLookup<'translation'> };

function Forgot({ t }: Props) {
  const { top, bottom } = useSafeAreaInsets();
  const [isSent, setSent] = useState(false);
  const writeToSupport = useSupportMail(t);
  const insets = { paddingTop: top + getHeaderHeight() + spacing('lg'), paddingBottom: bottom + spacing('xl') };
  return (
    <AppGradient>
      <KeyboardScrollView contentContainerStyle={[styles.page, insets]}>
        <View {...onInk} style={styles.column}>
          <View style={styles.block}>{isSent ? <Sent t={t} /> : <Form t={t} onSent={() => setSent(true)} />}</View>
          {writeToSupport && (
            <View style={styles.help}>
              <Text role="heading" style={[AppTheme.titleLargeWhite, AppTheme.centerText]}>
                {t('other_login_issues')}
              </Text>
              <Text style={styles.text}>{t('here_to_help')}</Text>
              <AppButton
                title={t('contact_us')}
                color={colors.darkGrey}
                titleStyle={styles.helpTitle}
                onPress={writeToSupport}
                style={styles.button}
              />
            </View>
          )}
        </View>
      </KeyboardScrollView>
    </AppGradient>
  );
}

/** Sends the message by which somebody sets a new password. */
export const ForgotScreen = withNamespaces('translation')(Forgot);

function Form({ t, onSent }: Props & { onSent: () => void }) {
  const { params } = useRoute<RouteProp<Routes, 'forgot'>>();
  const [email, setEmail] = useState(params?.email ?? '');
  const { busy, write } = useWrite();
  const submit = async () => {
    const address = email.trim();
    const failure = authFailure('translation:password_reset_error_title');
    if (address && (await write(() => resetPassword(address), { failure }))) onSent();
  };
  return (
    <>
      <Text role="heading" style={[AppTheme.titleJumboWhite, AppTheme.centerText]}>
        {t('forgot_password')}
      </Text>
      <Text style={styles.text}>{t('forgot_password_message')}</Text>
      <TextInput
        value={email}
        placeholder={t('common:email_address')}
        accessibilityLabel={t('common:email_address')}
        {...emailInput}
        returnKeyType="send"
        onChangeText={setEmail}
        onSubmitEditing={submit}
        style={[AppTheme.input, startAligned, styles.input]}
      />
      <AppButton highlighted title={t('submit')} loading={busy} onPress={submit} style={styles.button} />
    </>
  );
}

function Sent({ t }: Props) {
  const backToApp = useBackToApp();
  return (
    <>
      <AnimatedCheck size={150} color="white" style={styles.check} />
      <Text role="heading" style={[AppTheme.titleJumboWhite, AppTheme.centerText]}>
        {t('verification:reset_password_success_title')}
      </Text>
      <Text style={styles.text}>{t('verification:reset_password_success_message')}</Text>
      <AppButton highlighted title={t('common:back_to_app')} onPress={backToApp} style={styles.button} />
    </>
  );
}

const styles = StyleSheet.create({
  page: { flexGrow: 1, alignItems: 'center', paddingHorizontal: HORIZONTAL_PADDING },
  column: { flexGrow: 1, justifyContent: 'space-between', width: '100%', maxWidth: AUTH_MAX_CONTAINER_WIDTH },
  block: { flexGrow: 1, justifyContent: 'center', maxHeight: 600 },
  text: { ...AppTheme.textMediumWhite, ...AppTheme.centerText, marginTop: spacing('sm') },
  input: { minHeight: 48, marginTop: spacing('xl') },
  button: { marginTop: spacing('lg') },
  check: { alignSelf: 'center', marginBottom: spacing('lg') },
  help: { marginTop: spacing('xxl') },
  helpTitle: { color: colors.white },
});
