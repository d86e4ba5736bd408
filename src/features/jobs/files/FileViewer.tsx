import { File } from 'expo-file-system';
import { useMemo } from 'react';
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
  const shown = useMemo(() => (uri ? markText(uri) : ''), [uri]);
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
        <WebView source={{ uri: shown }} originWhitelist={thisDevice} javaScriptEnabled={false} style={AppTheme.flex} />
      </View>
    </RNModal>
  );
}

/** iPhones take a text for Latin-1 unless it begins with the mark of UTF-8. Only the copy that they show gets it. */
function markText(uri: string): string {
  if (!/\.(txt|csv)$/i.test(uri)) return uri;
  try {
    const text = new File(uri).textSync();
    const copy = new File(uri.replace(/[^/]+$/, 'shown-$&'));
    copy.write(text.startsWith(MARK) ? text : MARK + text);
    return copy.uri;
  } catch {
    // It is in another encoding.
    return uri;
  }
}

const MARK = '\uFEFF';

/** Links in a document open in the browser. */
const thisDevice = ['file://*'];

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', justifyContent: 'flex-end', gap: spacing('lg'), padding: spacing('sm') },
});
