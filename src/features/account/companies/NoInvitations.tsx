/*
 * Shows the address the person is signed in with, so that they can pass it on and ask for an
 * invitation. If it is a relay address of Apple, `HiddenAddress` adds a warning and tips. The last
 * row offers another way: logging out to sign in with a different address.
 */
import { StyleSheet, View } from 'react-native';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { SettingsRow } from '@/components/settings/SettingsRow';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { useToast } from '@/components/feedback/toast';
import type { Lookup } from '@/i18n';
import { copyText } from '@/services/device/copyText';
import { useAppSelector } from '@/store/hooks';
import { getActiveUser } from '@/store/selectors/getters';
import { useAskToLogOut } from '../security/useAskToLogOut';

/** Mail to these addresses reaches only whom the person has given one. */
const APPLE_RELAY = '@privaterelay.appleid.com';

/** Tells somebody whom no company has invited how to get invited. */
export function NoInvitations({ t }: { t: Lookup }) {
  // The fallback keeps this a string, so that the search for the relay domain below also works for
  // a user without an address. That search ignores case.
  const email = useAppSelector((state) => getActiveUser(state).email) ?? '';
  // The row for trying another email only asks to log out, since the address belongs to the
  // account that is signed in.
  const askToLogOut = useAskToLogOut(t, 'mcs_log_out');
  return (
    <View style={styles.help}>
      <View style={styles.texts}>
        <Text style={[AppTheme.textMedium, AppTheme.centerText]}>{t('company:email_not_invite')}</Text>
        <Text selectable style={[AppTheme.titleLarge, AppTheme.centerText, styles.email]}>
          {email}
        </Text>
        <Text style={[AppTheme.textMedium, AppTheme.centerText]}>{t('company:email_not_invited_ask_for_invite')}</Text>
        {email.toLowerCase().includes(APPLE_RELAY) && <HiddenAddress t={t} email={email} />}
      </View>
      <SettingsRow lastItem icon={SvgIds.mailFilled} onPress={askToLogOut} style={AppTheme.borderLightTop}>
        <Text selectable={false} style={[AppTheme.textMedium, AppTheme.flex]}>
          {t('company:try_another_email')}
        </Text>
      </SettingsRow>
    </View>
  );
}

/** Nobody can invite an address that they do not know. */
function HiddenAddress({ t, email }: { t: Lookup; email: string }) {
  // Explains why mail may not arrive and lets the person copy the address, as a relay address is
  // hard to pass on by heart.
  const toast = useToast();
  // The toast waits for the result of copying, so it reports success only if `copyText` says so
  // and shows the general error title otherwise.
  const copy = async () => toast.show(t((await copyText(email)) ? 'common:email_copied' : 'errors:common_title'));
  return (
    <View style={[AppTheme.greyArea, styles.hidden]}>
      <View style={styles.hiddenTitle}>
        <Icon svgId={SvgIds.info} tint={colors.red} />
        <Text style={[AppTheme.title, AppTheme.flex]}>{t('login:hidden_apple_id')}</Text>
      </View>
      <Text style={AppTheme.textSmall}>{t('login:hidden_apple_id_wont_receive_email')}</Text>
      <Text style={[AppTheme.subtitle, styles.tips]}>{t('common:tips')}</Text>
      <Text>{t('login:hidden_apple_id_tip_one')}</Text>
      <QuietSurface slop="small" onPress={copy}>
        <Text selectable={false}>
          2. <Text style={styles.copy}>{t('common:copy_email')}</Text> {t('login:hidden_apple_id_tip_two')}
        </Text>
      </QuietSurface>
    </View>
  );
}

/**
 * The address is selectable and set apart by its margins; the warning has its own padding because
 * it sits inside the padded texts.
 */
const styles = StyleSheet.create({
  help: { backgroundColor: colors.white },
  texts: { paddingHorizontal: spacing('lg'), paddingVertical: spacing('xl') },
  email: { marginTop: spacing('sm'), marginBottom: spacing('xl') },
  hidden: { gap: spacing('xs'), marginTop: spacing('xl'), padding: spacing('lg') },
  hiddenTitle: { flexDirection: 'row', alignItems: 'center', gap: spacing('sm') },
  tips: { marginTop: spacing('sm') },
  copy: { color: colors.highlight },
});
