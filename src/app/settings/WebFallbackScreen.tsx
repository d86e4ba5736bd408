import { type NavigationProp, type RouteProp, useNavigation, useRoute } from '@react-navigation/native';
import { Linking, StyleSheet, View } from 'react-native';
import { WebView } from 'react-native-webview';
import { LoadingPage } from '@/app/navigation/LoadingPage';
import { AppTheme, colors } from '@/components/theme';
import { constructWebUrl, followPageLink } from '@/domain/platform/links';
import type { Routes } from '@/services/navigation/routes';

/** A page of the web inside the app. */
export function WebFallbackScreen() {
  const uri = useRoute<RouteProp<Routes, 'web-fallback'>>().params?.uri;
  const navigation = useNavigation<NavigationProp<Routes, 'web-fallback'>>();
  if (!uri) return null;
  const follow = (link: string): boolean => {
    const { page, app } = followPageLink(link);
    if (app) void Linking.openURL(app).catch(() => {});
    else if (page && page !== link) navigation.setParams({ uri: page });
    return page === link;
  };
  return (
    <WebView
      source={{ uri: constructWebUrl(uri) }}
      // What is not listed the library hands to other apps itself, and Android hides these from it.
      originWhitelist={ANY}
      onShouldStartLoadWithRequest={({ url }) => follow(url)}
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

const ANY = ['*'];
const styles = StyleSheet.create({ loading: { backgroundColor: colors.white } });
