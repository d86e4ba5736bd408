import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { ListHeader } from '@/components/settings/ListHeader';
import { AppTheme, MAX_CONTAINER_WIDTH, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';

interface SettingsSectionProps {
  title?: string;
  children: ReactNode;
}

/** A group of settings under its title: a sheet from edge to edge on phones, a card where there is room beside it. */
export function SettingsSection({ title, children }: SettingsSectionProps) {
  const { width } = useDimensions();
  return (
    <View style={styles.section}>
      {title && <ListHeader title={title} />}
      <View style={width > MAX_CONTAINER_WIDTH && styles.card}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  section: { marginTop: spacing('lg') },
  card: { ...StyleSheet.flatten(AppTheme.card), overflow: 'hidden' },
});
