import { useEffect, useState } from 'react';
import { Linking, Platform, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AppGradient } from '@/components/surfaces/AppGradient';
import { AppLogoText } from '@/components/icons/brand';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { ScrollView } from '@/components/scrolling/ScrollView';
import { onInk, surface } from '@/components/theme/surface';
import { Text } from '@/components/text/Text';
import { AppTheme, AUTH_MAX_CONTAINER_WIDTH, colors, HORIZONTAL_PADDING, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { useSupportMail } from '@/components/dialogs/useSupportMail';
import type { BoundLookup } from '@/i18n';
import { withNamespaces } from '@/i18n/withNamespaces';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { settings } from '@/settings';
import { SignInForm } from '../signIn/SignInForm';
import { useStaleSignOut } from '../signIn/useStaleSignOut';

const isWeb = Platform.OS === 'web';

function Login({ t }: { t: BoundLookup<'login'> }) {
  const navigation = useAppNavigation();
  const { height, webLayout } = useDimensions();
  const { top, bottom } = useSafeAreaInsets();
  const writeToSupport = useSupportMail(t);
  const [hasDialog, setHasDialog] = useState(false);
  useStaleSignOut();
  useEffect(() => void logFirebaseEvent('screen_view', { screen: 'login' }), []);
  return (
    <AppGradient>
      <ScrollView
        {...onInk}
        contentContainerStyle={[
          styles.page,
          { paddingTop: top + spacing('xl'), paddingBottom: bottom + spacing('xl') },
        ]}
      >
        {isWeb ? (
          <AppLogoText height={37} />
        ) : (
          <Icon svgId={SvgIds.logo} size={height < 667 ? 75 : 100} tint={colors.white} />
        )}
        <View
          {...surface()}
          style={[
            styles.form,
            isWeb && styles.card,
            isWeb && !webLayout && styles.smallCard,
            hasDialog && styles.behind,
          ]}
        >
          <SignInForm
            t={t}
            navigation={navigation}
            onDialogChange={setHasDialog}
            appleStyle={styles.next}
            googleStyle={styles.next}
          />
        </View>
        <View style={[AppTheme.row, styles.footer]}>
          {writeToSupport && (
            <Text role="link" onPress={writeToSupport} style={styles.link}>
              {t('translation:contact_us')}
            </Text>
          )}
          {writeToSupport && !!settings.PRIVACY_URL && <View style={styles.dot} />}
          {!!settings.PRIVACY_URL && (
            <Text
              role="link"
              onPress={() => void Linking.openURL(settings.PRIVACY_URL).catch(() => {})}
              style={styles.link}
            >
              {t('subscription:ios_terms.privacy_policy')}
            </Text>
          )}
        </View>
      </ScrollView>
    </AppGradient>
  );
}

/** The first screen in the browser while nobody is signed in. */
export const LoginScreen = withNamespaces('login')(Login);

const styles = StyleSheet.create({
  page: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing('xxl'),
    paddingHorizontal: HORIZONTAL_PADDING,
  },
  form: { width: '100%', maxWidth: AUTH_MAX_CONTAINER_WIDTH },
  card: {
    padding: 60,
    borderRadius: 16,
    backgroundColor: colors.secondaryLight,
    boxShadow: '0 18px 60px rgba(0, 0, 0, 0.35)',
  },
  smallCard: { padding: 25 },
  // The dialog is smaller and would show its edges.
  behind: { opacity: 0 },
  next: { marginTop: 20 },
  footer: { flexWrap: 'wrap', justifyContent: 'center', gap: spacing('md') },
  link: { ...AppTheme.textSmall, color: colors.inactiveIcon },
  dot: { width: 4, height: 4, borderRadius: 2, backgroundColor: colors.inactiveIcon },
});
