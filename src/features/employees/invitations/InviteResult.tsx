import { StyleSheet, View } from 'react-native';
import { AnimatedCheck } from '@/components/animations/AnimatedCheck';
import { AppButton } from '@/components/buttons/AppButton';
import { Icon, type SvgId, SvgIds } from '@/components/icons/Icon';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, iconSize, spacing } from '@/components/theme';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';

export interface SentEmails {
  emailsAdded: string[];
  emailsNotAdded: string[];
}

export const describeInvited = (count: number, companyName: string): string =>
  t(count === 1 ? 'invite:invite_to_company' : 'invite:invite_to_company_plural', { companyName });

/** Which invitations went out, and which did not because the address is a member's. */
export function InviteResult({ emailsAdded, emailsNotAdded, onDone }: SentEmails & { onDone: () => void }) {
  const { name } = useAppSelector(getCompany);
  const [sent, refused] = [emailsAdded.length, emailsNotAdded.length];
  return (
    <View role="status" style={styles.block}>
      {sent > 0 && (
        <>
          <AnimatedCheck size={80} style={styles.check} />
          <Text role="heading" style={[AppTheme.titleExtraLarge, AppTheme.centerText]}>
            {t(sent === 1 ? 'invite:invitation_sent' : 'invite:invitations_sent')}
          </Text>
          <Addresses icon={SvgIds.employee} emails={emailsAdded} message={describeInvited(sent, name)} />
        </>
      )}
      {refused > 0 && (
        <>
          <View style={[AppTheme.row, styles.line, sent > 0 && [AppTheme.borderLightTop, styles.setOff]]}>
            <Icon svgId={SvgIds.close} size={13} tint={colors.white} containerStyle={styles.cross} />
            <Text style={[AppTheme.subtitle, styles.red]}>
              {`${refused} ${t(refused === 1 ? 'invite:invitation_didnt_send' : 'invite:invitations_didnt_send')}`}
            </Text>
          </View>
          <Addresses
            icon={SvgIds.mail}
            emails={emailsNotAdded}
            message={t(
              refused === 1 ? 'invite:one_email_not_added_message' : 'invite:multiple_emails_not_added_message',
            )}
          />
        </>
      )}
      <AppButton highlighted title={t('common:done')} onPress={onDone} style={styles.done} />
    </View>
  );
}

const Addresses = ({ icon, emails, message }: { icon: SvgId; emails: string[]; message: string }) => (
  <View style={styles.line}>
    <Icon svgId={icon} size={iconSize('md')} tint={colors.textMeta} />
    <View style={AppTheme.flex}>
      <Text style={AppTheme.title}>{emails.join(', ')}</Text>
      <Text style={AppTheme.textMeta}>{message}</Text>
    </View>
  </View>
);

const styles = StyleSheet.create({
  block: { gap: spacing('lg') },
  check: { alignSelf: 'center' },
  line: { flexDirection: 'row', gap: spacing('md') },
  setOff: { paddingTop: spacing('lg') },
  cross: { ...AppTheme.avatar, width: 20, height: 20, margin: spacing('xxs'), backgroundColor: colors.red },
  red: { flex: 1, color: colors.red },
  done: { marginTop: spacing('sm') },
});
