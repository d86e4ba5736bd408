import { type RouteProp, useRoute } from '@react-navigation/native';
import { WebView } from 'react-native-webview';
import { AppTheme } from '@/components/theme';
import { constructWebUrl } from '@/domain/links';
import type { Routes } from '@/services/navigation/routes';

/** A page of the web inside the app. */
export function WebFallbackScreen() {
  const uri = useRoute<RouteProp<Routes, 'web-fallback'>>().params?.uri;
  return uri ? <WebView source={{ uri: constructWebUrl(uri) }} style={AppTheme.flex} /> : null;
}
