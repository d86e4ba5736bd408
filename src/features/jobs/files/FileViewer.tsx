import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { WebView } from 'react-native-webview';
import { RNModal } from '@/components/dialogs/RNModal';
import { useLastValue } from '@/components/hooks/hooks';
import { SvgIds } from '@/components/icons/Icon';
import { ViewerButton } from '@/components/media/ImageModal';
import { AppTheme, spacing } from '@/components/theme';
import { t } from '@/i18n';
import { offerFile } from '@/services/files/files';
import { notify } from '@/services/reporting/notify';

interface FileViewerProps {
  /** Of a file on this device. */
  path?: string;
  onRequestClose: () => void;
}

/** Shows a file over the whole screen, and offers it to other apps. */
export function FileViewer({ path, onRequestClose }: FileViewerProps) {
  const insets = useSafeAreaInsets();
  // Stays in sight while the viewer fades out.
  const uri = useLastValue(path);
  if (!uri) return null;
  return (
    <RNModal
      visible={path !== undefined}
      label={t('common:files')}
      onRequestClose={onRequestClose}
      onLeave={onRequestClose}
      swipeDirection={null}
      backdropOpacity={1}
    >
      <View style={[AppTheme.flex, { paddingTop: insets.top }]}>
        <View style={styles.buttons}>
          <ViewerButton icon={SvgIds.share} onPress={() => void offerFile(uri).catch(notify)} />
          <ViewerButton icon={SvgIds.close} onPress={onRequestClose} />
        </View>
        <WebView source={{ uri }} originWhitelist={thisDevice} javaScriptEnabled={false} style={AppTheme.flex} />
      </View>
    </RNModal>
  );
}

/** Links in a document open in the browser. */
const thisDevice = ['file://*'];

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', justifyContent: 'flex-end', gap: spacing('lg'), padding: spacing('sm') },
});
