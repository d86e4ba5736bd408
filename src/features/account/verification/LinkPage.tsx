import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AppHeader } from '@/components/screen/AppHeader';
import { AppLogoText } from '@/components/icons/brand';
import { FadeView } from '@/components/motion/FadeView';
import type { DrawingProps } from '@/components/icons/types';
import { KeyboardScrollView } from '@/components/keyboard/KeyboardScrollView';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, getHeaderHeight, MAX_CENTER_MODAL_WIDTH, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';

interface LinkPageProps {
  backToApp: () => void;
  buttons: ReactNode;
  children: ReactNode;
}

/** A page around a link from an e-mail: on phones the whole screen, on wide ones a card. */
export function LinkPage({ backToApp, buttons, children }: LinkPageProps) {
  const { webLayout, height } = useDimensions();
  const { top, bottom } = useSafeAreaInsets();
  const space = height * TOP_SHARE;
  // The same views in both layouts: a window that changes its width must not follow the link again.
  return (
    <View style={[AppTheme.container, webLayout && styles.paper, { paddingTop: top + getHeaderHeight() }]}>
      <AppHeader
        transparent
        headerTint={colors.text}
        headerTitle={() => (
          <QuietSurface slop="large" accessibilityLabel="Ovanto" onPress={backToApp}>
            <AppLogoText height={24} color={colors.black} />
          </QuietSurface>
        )}
      />
      <View
        style={[
          styles.page,
          webLayout
            ? [AppTheme.card, styles.card, { marginTop: space - getHeaderHeight() }]
            : [AppTheme.flex, { paddingBottom: bottom + spacing('lg') }],
        ]}
      >
        <KeyboardScrollView
          bottomOffset={spacing('xl')}
          style={webLayout ? styles.natural : AppTheme.flex}
          contentContainerStyle={[styles.content, !webLayout && { paddingTop: space - getHeaderHeight() }]}
        >
          <View aria-live="polite">{children}</View>
        </KeyboardScrollView>
        <View style={[styles.buttons, webLayout && styles.cardButtons]}>{buttons}</View>
      </View>
    </View>
  );
}

interface LinkMessageProps {
  Illustration: (props: DrawingProps) => ReactNode;
  title: string;
  message: string;
}

export const LinkMessage = ({ Illustration, title, message }: LinkMessageProps) => (
  <>
    <FadeView style={styles.picture}>
      <Illustration width={PICTURE_SIZE} height={PICTURE_SIZE} />
    </FadeView>
    <LinkTitle title={title} />
    <Text style={[AppTheme.textMedium, AppTheme.centerText]}>{message}</Text>
  </>
);

export const LinkTitle = ({ title }: { title: string }) => (
  <Text role="heading" style={[AppTheme.titleExtraLarge, AppTheme.centerText, styles.title]}>
    {title}
  </Text>
);

export const PICTURE_SIZE = 200;
const TOP_SHARE = 0.15;

const styles = StyleSheet.create({
  paper: { backgroundColor: colors.bg },
  page: { width: '100%', maxWidth: MAX_CENTER_MODAL_WIDTH, alignSelf: 'center' },
  card: {
    flexGrow: 0,
    flexShrink: 1,
    flexBasis: 'auto',
    maxWidth: 520,
    marginBottom: spacing('xl'),
    padding: spacing('xl'),
  },
  cardButtons: { paddingBottom: spacing('lg') },
  natural: { flexGrow: 0, flexShrink: 1 },
  content: { padding: spacing('lg') },
  buttons: { gap: spacing('md'), paddingHorizontal: spacing('lg'), paddingTop: spacing('sm') },
  picture: { alignSelf: 'center', width: PICTURE_SIZE, height: PICTURE_SIZE },
  title: { marginTop: spacing('lg'), marginBottom: spacing('sm') },
});
