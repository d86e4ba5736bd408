import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';

interface TotalsLineProps {
  label: string;
  /** Of the rule above it. */
  ruleColor?: string;
  /** The value. */
  children: ReactNode;
}

/** A label with its value at the far edge. */
export const TotalsLine = ({ label, ruleColor = colors.borderLight, children }: TotalsLineProps) => (
  <View style={[styles.line, { borderTopColor: ruleColor }]}>
    <Text style={AppTheme.textMeta}>{`${label}: `}</Text>
    {typeof children === 'string' ? <Text style={styles.value}>{children}</Text> : children}
  </View>
);

const styles = StyleSheet.create({
  line: { ...AppTheme.rowBetween, ...AppTheme.borderLightTop, gap: spacing('sm'), paddingVertical: spacing('sm') },
  value: { ...AppTheme.subtitle, flexShrink: 1 },
});
