import { StyleSheet, View } from 'react-native';
import QRCode from 'react-native-qrcode-svg';
import { appIconBase64 } from '@/assets/appIconBase64';
import { CompanyLogo } from '@/components/company/CompanyLogo';
import { useAlert } from '@/components/dialogs/alert';
import { useWrite } from '@/components/dialogs/useWrite';
import { Spinner } from '@/components/feedback/Spinner';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import type { CompanyInviteLink } from '@/domain/records/invitations';
import { getCompanyInviteLinkExpiryText } from '@/domain/utils/format';
import { deleteCompanyInviteLink } from '@/features/account';
import { t } from '@/i18n';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';

const CODE_SIZE = 150;
const LOGO_SIZE = 35;
const appIcon = { uri: appIconBase64 };

/** The invitation link as a QR code, with the time it has left and the way to end it sooner. */
export function InviteLinkCode({ inviteLink }: { inviteLink: CompanyInviteLink }) {
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const { logo, name } = useAppSelector(getCompany);
  const { busy, write } = useWrite();

  const deactivate = () => {
    const failure = { toast: t('errors:delete_invite_link') };
    return write(() => dispatch(deleteCompanyInviteLink(inviteLink.uid)), { failure });
  };
  const askToDeactivate = () =>
    alert(t('company:delete_invite_link_title'), t('company:delete_invite_link_message'), [
      { text: t('common:deactivate_link'), style: 'destructive', onPress: deactivate },
      { text: t('common:cancel'), style: 'cancel' },
    ]);

  return (
    <View style={styles.block}>
      <View style={[AppTheme.row, styles.expiry]}>
        <Text style={AppTheme.textMeta}>{`Link expires in ${getCompanyInviteLinkExpiryText(inviteLink)}.`}</Text>
        {busy ? (
          <Spinner color={colors.red} />
        ) : (
          <QuietSurface slop="large" onPress={askToDeactivate}>
            <Text style={[AppTheme.subtitle, styles.red]}>Deactivate link</Text>
          </QuietSurface>
        )}
      </View>
      <View role="img" accessibilityLabel={inviteLink.link} style={AppTheme.alignCenter}>
        <QRCode
          value={inviteLink.link}
          size={CODE_SIZE}
          logo={logo ? undefined : appIcon}
          logoSize={LOGO_SIZE}
          logoBackgroundColor="transparent"
        />
        {!!logo && <CompanyLogo companyLogo={logo} companyName={name} size={LOGO_SIZE} style={styles.logo} />}
      </View>
      <Text style={[AppTheme.textMeta, AppTheme.centerText]}>
        {"Your employees can scan this QR code with their phone's camera to join your company."}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  block: { maxWidth: 380, alignItems: 'center', gap: spacing('xl') },
  expiry: { flexWrap: 'wrap', justifyContent: 'center', columnGap: spacing('xs') },
  red: { color: colors.red },
  logo: { position: 'absolute' },
});
