import { type RouteProp, useRoute } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';
import { WebView } from 'react-native-webview';
import { LoadingPage } from '@/app/navigation/LoadingPage';
import { AppTheme, colors } from '@/components/theme';
import { constructWebUrl } from '@/domain/platform/links';
import type { Routes } from '@/services/navigation/routes';

/** A page of the web inside the app. */
export function WebFallbackScreen() {
  const uri = useRoute<RouteProp<Routes, 'web-fallback'>>().params?.uri;
  if (!uri) return null;
  return (
    <WebView
      source={{ uri: constructWebUrl(uri) }}
      startInLoadingState
      renderLoading={() => (
        <View style={[StyleSheet.absoluteFill, styles.loading]}>
          <LoadingPage />
        </View>
      )}
      style={AppTheme.flex}
    />
  );
}

const styles = StyleSheet.create({ loading: { backgroundColor: colors.white } });
