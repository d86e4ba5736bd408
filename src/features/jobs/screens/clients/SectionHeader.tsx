import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/text/Text';
import { AppTheme, HORIZONTAL_PADDING, spacing } from '@/components/theme';

/** The title of a part of the client's screen, with its button. */
export const SectionHeader = ({ title, children }: { title: string; children?: ReactNode }) => (
  <View style={[AppTheme.rowBetween, AppTheme.borderLightTop, styles.header]}>
    <Text role="heading" style={AppTheme.sectionTitle}>
      {title}
    </Text>
    {children}
  </View>
);

const styles = StyleSheet.create({
  // Its rule lies on that of the row above.
  header: { marginTop: -1, minHeight: 48, paddingTop: spacing('lg'), paddingHorizontal: HORIZONTAL_PADDING },
});
