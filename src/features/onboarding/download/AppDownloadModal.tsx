/*
 * Leads to the phone app in one of two ways, chosen anew on each render from the window's width
 * and the addresses in the settings. The code is a lazily loaded QR image of `DOWNLOAD_URL`. The
 * buttons open the store pages, and each leaves itself out if it has no address. Visibility
 * belongs to the caller: the dialog only asks to be closed through `onRequestClose`.
 */
import { Suspense } from 'react';
import { Linking, StyleSheet, View } from 'react-native';
import { AppButton } from '@/components/buttons/AppButton';
import { ModalCloseButton } from '@/components/buttons/IconButton';
import { useAlert } from '@/components/dialogs/alert';
import { AppCenterModal } from '@/components/dialogs/AppCenterModal';
import { lazyView } from '@/components/hosts/lazyView';
import { AppLogoText } from '@/components/icons/brand';
import { type SvgId, SvgIds } from '@/components/icons/Icon';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, DESKTOP_LAYOUT_MIN_WIDTH, iconSize, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { t } from '@/i18n';
import { settings } from '@/settings';
import { hasStorePages } from '../stores';

interface AppDownloadModalProps {
  visible: boolean;
  onRequestClose: () => void;
}

/**
 * Loaded when a code is first shown, so narrow windows with store buttons do without it.
 */
const QRCode = lazyView(() => import('react-native-qrcode-svg'), 'default');

/**
 * The box around the code has this size too, so the dialog does not jump when the lazy image
 * arrives.
 */
const CODE_SIZE = 200;

/** The way to the phone app: its stores in a narrow window, a code to scan in a wide one, or whichever of the two exists. */
export function AppDownloadModal({ visible, onRequestClose }: AppDownloadModalProps) {
  const { width } = useDimensions({ withDrawer: true });
  // Without a `DOWNLOAD_URL` there is nothing to encode, and the buttons show at any width. With
  // one, a wide window gets the code, and a narrow one gets it only if there are no store pages.
  const showsCode = !!settings.DOWNLOAD_URL && (width >= DESKTOP_LAYOUT_MIN_WIDTH || !hasStorePages());
  // Serves as the dialog's label as well as its heading, so both change with the way shown.
  const title = t(showsCode ? 'download:scan_qr_code' : 'common:choose_your_store');
  return (
    <AppCenterModal tapToDismiss visible={visible} label={title} onRequestClose={onRequestClose}>
      <View style={styles.content}>
        <Text role="heading" style={[AppTheme.titleExtraLarge, AppTheme.centerText]}>
          {title}
        </Text>
        <Text style={[AppTheme.textMeta, AppTheme.centerText, styles.instruction]}>
          {t(showsCode ? 'download:qr_instruction' : 'download:instruction')}
        </Text>
        {showsCode ? (
          <View role="img" accessibilityLabel={settings.DOWNLOAD_URL} style={styles.code}>
            <Suspense>
              <QRCode value={settings.DOWNLOAD_URL} size={CODE_SIZE} color={colors.black} />
            </Suspense>
          </View>
        ) : (
          <>
            <DownloadButton
              title={t('common:ios')}
              icon={SvgIds.iosLogoFilled}
              address={settings.APP_STORE_URL}
              onPress={onRequestClose}
            />
            <DownloadButton
              title={t('common:android')}
              icon={SvgIds.androidLogoFilled}
              address={settings.PLAY_STORE_URL}
              onPress={onRequestClose}
            />
          </>
        )}
        <AppLogoText height={30} color={colors.black} style={styles.logo} />
        <ModalCloseButton onPress={onRequestClose} style={styles.close} />
      </View>
    </AppCenterModal>
  );
}

/**
 * `onPress` runs before the store is opened; here it closes the dialog.
 */
interface DownloadButtonProps {
  title: string;
  icon: SvgId;
  address: string;
  onPress: () => void;
}

function DownloadButton({ address, onPress, ...button }: DownloadButtonProps) {
  const alert = useAlert();
  // Stands after `useAlert`, since hooks must run on every render. An empty address removes the
  // button, for a store the app is not in.
  if (!address) return null;
  const open = () => {
    // The dialog is asked to close first, so that it is not left waiting when the user returns
    // from the store, and a failure alert does not have to compete with it.
    onPress();
    // `openURL` rejects if the address cannot be opened; the alert is then the user's only sign of
    // it.
    Linking.openURL(address).catch(() =>
      alert(t('download:failed_to_open_store_title'), t('download:failed_to_open_store_message')),
    );
  };
  return (
    <AppButton {...button} iconSize={iconSize('lg')} iconColor={colors.text} onPress={open} style={AppTheme.shadow} />
  );
}

/**
 * The larger padding at the top leaves room for the close button, which is positioned absolutely
 * and takes up no space.
 */
const styles = StyleSheet.create({
  content: { alignItems: 'center', gap: spacing('md'), padding: spacing('xl'), paddingTop: spacing('xxl') },
  instruction: { maxWidth: 350, marginBottom: spacing('sm') },
  code: { width: CODE_SIZE, height: CODE_SIZE },
  logo: { marginTop: spacing('lg') },
  close: { position: 'absolute', top: spacing('lg'), end: spacing('lg') },
});
