import { StatusBar } from 'expo-status-bar';
import { StyleSheet, View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { SafeAreaProvider, SafeAreaView } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { AlertProvider } from '@/components/AlertProvider';
import { AppLogoText } from '@/components/brand';
import { isRTL } from '@/components/direction';
import { colors, spacing } from '@/components/theme';
import { useAppFonts } from '@/components/theme/fonts';
import { PersistenceGate } from '@/store/PersistenceGate';
import { store } from '@/store/store';
import { LanguageManager } from './managers/LanguageManager';
import { LanguageScreen } from './settings/LanguageScreen';

// On the web, margins mirror by a direction that the toolkit's types do not know.
const direction: object = { dir: isRTL ? 'rtl' : 'ltr' };

export const App = () => {
  const hasFonts = useAppFonts();
  if (!hasFonts) return null;
  return (
    <GestureHandlerRootView style={styles.fill}>
      <Provider store={store}>
        <PersistenceGate>
          <SafeAreaProvider {...direction}>
            <AlertProvider>
              <LanguageManager />
              <StatusBar style="light" />
              <SafeAreaView edges={['top']} style={styles.header}>
                <AppLogoText />
              </SafeAreaView>
              <View style={styles.page}>
                <LanguageScreen />
              </View>
            </AlertProvider>
          </SafeAreaProvider>
        </PersistenceGate>
      </Provider>
    </GestureHandlerRootView>
  );
};

const styles = StyleSheet.create({
  fill: { flex: 1 },
  header: { alignItems: 'center', padding: spacing('md'), backgroundColor: colors.header },
  page: { flex: 1, alignSelf: 'center', width: '100%', maxWidth: 640 },
});
