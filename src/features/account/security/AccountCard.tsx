import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { AnimatedCheck } from '@/components/animations/AnimatedCheck';
import { KeyboardScrollView } from '@/components/keyboard/KeyboardScrollView';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';

/** The page of one change to the account. */
export function AccountCard({ children }: { children: ReactNode }) {
  const { webLayout } = useDimensions();
  return (
    <KeyboardScrollView
      bottomOffset={BUTTON_ROOM}
      style={AppTheme.screenContainer}
      contentContainerStyle={[styles.page, webLayout && styles.widePage]}
    >
      <View style={[AppTheme.card, styles.card, webLayout && styles.wideCard]}>{children}</View>
    </KeyboardScrollView>
  );
}

export const AccountChanged = ({ title, message }: { title: string; message: string }) => (
  <View role="status" style={styles.changed}>
    <AnimatedCheck size={150} />
    <Text role="heading" style={[AppTheme.titleExtraLarge, AppTheme.centerText]}>
      {title}
    </Text>
    <Text style={[AppTheme.textMedium, AppTheme.centerText]}>{message}</Text>
  </View>
);

/** Keeps the button under the last field above the keyboard. */
const BUTTON_ROOM = 96;

const styles = StyleSheet.create({
  page: { flexGrow: 1, alignItems: 'center', padding: spacing('lg') },
  widePage: { paddingTop: 2 * spacing('xxl') },
  card: { width: '100%', maxWidth: 520, padding: spacing('xl') },
  wideCard: { padding: spacing('xxl') },
  changed: { alignItems: 'center', gap: spacing('sm') },
});
