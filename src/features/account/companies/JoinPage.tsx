/*
 * Lays out a heading, a message and the caller's fields in a scroll view that makes room for the
 * keyboard. The wide layout adds a grey ground and a card around the same content, so the children
 * are mounted at the same place in both.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AppHeader } from '@/components/screen/AppHeader';
import { KeyboardScrollView } from '@/components/keyboard/KeyboardScrollView';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, getHeaderHeight, HORIZONTAL_PADDING, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';

interface JoinPageProps {
  title: string;
  message: string;
  children: ReactNode;
}

/** A short form under a question: on phones the whole screen, on wide ones a card. */
export function JoinPage({ title, message, children }: JoinPageProps) {
  const { webLayout } = useDimensions();
  // The header is transparent and the content starts beneath it. The top padding therefore adds
  // the header's height to the inset, or the title would be covered.
  const { top, bottom } = useSafeAreaInsets();
  return (
    <View style={[AppTheme.container, webLayout && styles.paper]}>
      <AppHeader transparent headerTint={colors.highlight} />
      <KeyboardScrollView
        bottomOffset={spacing('xl')}
        contentContainerStyle={{ paddingTop: top + getHeaderHeight(), paddingBottom: bottom + spacing('xl') }}
      >
        <View style={[styles.form, webLayout && [AppTheme.card, styles.card]]}>
          <Text role="heading" style={[AppTheme.titleJumbo, AppTheme.centerText]}>
            {title}
          </Text>
          <Text style={[AppTheme.textMediumMeta, AppTheme.centerText, styles.message]}>{message}</Text>
          {children}
        </View>
      </KeyboardScrollView>
    </View>
  );
}

/**
 * `card` comes after `form` and replaces its horizontal padding. The form takes the full width
 * until `maxWidth` stops it at 584, and `alignSelf` then centres it.
 */
const styles = StyleSheet.create({
  paper: { backgroundColor: colors.bg },
  form: { width: '100%', alignSelf: 'center', paddingHorizontal: HORIZONTAL_PADDING, paddingTop: spacing('xl') },
  card: { maxWidth: 584, marginTop: 100, paddingHorizontal: spacing('xxl'), paddingVertical: spacing('xxl') },
  message: { marginTop: spacing('sm') },
});
