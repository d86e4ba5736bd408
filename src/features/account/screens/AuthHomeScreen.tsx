import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AppTheme, AUTH_MAX_CONTAINER_WIDTH, colors, HORIZONTAL_PADDING, spacing } from '@/components/theme';
import type { BoundLookup } from '@/i18n';
import { withNamespaces } from '@/i18n/withNamespaces';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { ScreenshotSlider } from '../signIn/ScreenshotSlider';
import { SignInForm } from '../signIn/SignInForm';
import { useStaleSignOut } from '../signIn/useStaleSignOut';

function AuthHome({ t }: { t: BoundLookup<'login'> }) {
  const navigation = useAppNavigation();
  const { bottom } = useSafeAreaInsets();
  useStaleSignOut();
  useEffect(() => void trackAmplitude(AmplitudeEvents.onb_authentication_view), []);
  return (
    <View style={AppTheme.flex}>
      <ScreenshotSlider />
      <View style={[AppTheme.borderLightTop, styles.footer, { paddingBottom: bottom + spacing('md') }]}>
        <SignInForm
          t={t}
          navigation={navigation}
          emailStyle={styles.button}
          appleStyle={[styles.button, styles.next]}
          googleStyle={[styles.button, styles.next]}
        />
      </View>
    </View>
  );
}

/** The first screen on phones while nobody is signed in. */
export const AuthHomeScreen = withNamespaces('login')(AuthHome);

const styles = StyleSheet.create({
  footer: {
    alignItems: 'center',
    paddingTop: spacing('xl'),
    paddingHorizontal: HORIZONTAL_PADDING,
    backgroundColor: colors.lightGrey,
  },
  button: { maxWidth: AUTH_MAX_CONTAINER_WIDTH },
  next: { marginTop: 10 },
});
