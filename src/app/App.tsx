import { Suspense, useEffect } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { AlertProvider } from '@/components/dialogs/AlertProvider';
import { CenterModalProvider } from '@/components/dialogs/CenterModalContext';
import { isRTL } from '@/components/theme/direction';
import { ErrorBoundary } from '@/components/screen/ErrorBoundary';
import { ImageModalProvider } from '@/components/media/ImageModalProvider';
import { lazyView } from '@/components/hosts/lazyView';
import { PortalHost } from '@/components/hosts/Portal';
import { SheetHost } from '@/components/dialogs/SheetHost';
import { tapGuard } from '@/components/dialogs/tapGuard';
import { colors } from '@/components/theme';
import { useAppFonts } from '@/components/theme/fonts';
import { ToastProvider } from '@/components/feedback/toast';
import { setRootLayout } from '@/components/theme/useDimensions';
import { FilesProvider } from '@/features/jobs/files/FilesProvider';
import { CompanyOnboardingProvider } from '@/features/onboarding/checklist/CompanyOnboardingProvider';
import { VideoProvider } from '@/features/onboarding/player/VideoProvider';
import { RatingProvider } from '@/features/onboarding/rating/RatingProvider';
import { hasStorePages } from '@/features/onboarding/stores';
import { AppTips } from '@/features/onboarding/tips/AppTips';
import { lockWritesWhile } from '@/services/server/writeLock';
import { PersistenceGate } from '@/store/PersistenceGate';
import { isViewingAs } from '@/store/selectors/getters';
import { store } from '@/store/store';
import { prepareDevice } from './deviceStart';
import { GestureRoot } from './GestureRoot';
import { KeyboardRoot } from './KeyboardRoot';
import { LiveDataManager } from './live/LiveDataManager';
import { AuthManager } from './managers/AuthManager';
import { ConnectionNotice } from './managers/ConnectionNotice';
import { LanguageManager } from './managers/LanguageManager';
import { LeftPushToken } from './managers/LeftPushToken';
import { NetworkManager } from './managers/NetworkManager';
import { PermissionsManager } from './managers/PermissionsManager';
import { ReadOnlyNotices } from './managers/ReadOnlyNotices';
import { startExperiments } from './managers/startExperiments';
import { ToastManager } from './managers/ToastManager';
import { NavigationRoot } from './navigation/NavigationRoot';

// On the web, margins mirror by a direction that the toolkit's types do not know.
const direction: object = { dir: isRTL ? 'rtl' : 'ltr' };

const hasBanner = Platform.OS === 'web' && hasStorePages();
const AppDownloadBanner = lazyView(
  () => import('@/features/onboarding/download/AppDownloadBanner'),
  'AppDownloadBanner',
);

lockWritesWhile(() => isViewingAs(store.getState()));

export const App = () => {
  const hasFonts = useAppFonts();
  useEffect(() => {
    prepareDevice();
    void startExperiments();
  }, []);
  if (!hasFonts) return null;
  return (
    <ErrorBoundary>
      <GestureRoot style={styles.fill}>
        <KeyboardRoot>
          <View
            {...direction}
            {...tapGuard}
            style={styles.root}
            onLayout={({ nativeEvent }) => setRootLayout(nativeEvent.layout)}
          >
            <Provider store={store}>
              <NetworkManager />
              <PersistenceGate>
                <CenterModalProvider>
                  <SafeAreaProvider>
                    <ToastProvider>
                      <AlertProvider>
                        <ReadOnlyNotices>
                          <FilesProvider>
                            <ImageModalProvider>
                              <AppTips>
                                <RatingProvider>
                                  <VideoProvider>
                                    <SheetHost>
                                      {/* A layer of its own, so that sheets open over the drawer. */}
                                      <View style={styles.screens}>
                                        <PortalHost>
                                          <LiveDataManager />
                                          <Suspense>{hasBanner && <AppDownloadBanner />}</Suspense>
                                          <CompanyOnboardingProvider>
                                            <NavigationRoot />
                                          </CompanyOnboardingProvider>
                                        </PortalHost>
                                      </View>
                                    </SheetHost>
                                  </VideoProvider>
                                </RatingProvider>
                              </AppTips>
                            </ImageModalProvider>
                          </FilesProvider>
                          <ToastManager />
                        </ReadOnlyNotices>
                        <AuthManager />
                        <LeftPushToken />
                        <LanguageManager />
                        <ConnectionNotice />
                        <PermissionsManager />
                      </AlertProvider>
                    </ToastProvider>
                  </SafeAreaProvider>
                </CenterModalProvider>
              </PersistenceGate>
            </Provider>
          </View>
        </KeyboardRoot>
      </GestureRoot>
    </ErrorBoundary>
  );
};

const styles = StyleSheet.create({
  fill: { flex: 1 },
  root: { flex: 1, backgroundColor: colors.appBackground },
  screens: { flex: 1, zIndex: 0 },
});
