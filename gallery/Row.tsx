/*
 * Lays out one line of a gallery section: a title of fixed width with the samples beside it, each
 * of which State can give a caption. Both levels wrap, so on a narrow page the samples drop below
 * the title.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';

interface RowProps {
  title: string;
  /** Behind the components; white unless given. */
  background?: string;
  children: ReactNode;
}

/** A component's name and, beside it, its states. */
export function Row({ title, background, children }: RowProps) {
  // Without a background the entry is undefined and sets nothing, so the page shows through.
  return (
    <View style={styles.row}>
      <Text style={[AppTheme.subtitleSmall, styles.title]}>{title}</Text>
      <View style={[styles.states, { backgroundColor: background }]}>{children}</View>
    </View>
  );
}

/** One state with its name. */
export function State({ name, width, children }: { name: string; width?: number; children: ReactNode }) {
  // The maximum keeps a fixed width, such as 358, from running past a narrower row.
  return (
    <View style={{ width, maxWidth: '100%' }}>
      <Text style={[AppTheme.textExtraSmallMeta, styles.name]}>{name}</Text>
      {children}
    </View>
  );
}

const styles = {
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: spacing('sm'),
    paddingVertical: spacing('md'),
    borderBottomWidth: 1,
    borderBottomColor: colors.borderLight,
  },
  title: { width: 170, color: colors.textMeta },
  states: { flex: 1, minWidth: 300, flexDirection: 'row', flexWrap: 'wrap', gap: spacing('lg') },
  name: { marginBottom: spacing('xs') },
} as const;
