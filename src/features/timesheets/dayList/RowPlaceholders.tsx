import { StyleSheet, View } from 'react-native';
import { LoadingPlaceholder } from '@/components/feedback/LoadingPlaceholder';
import { AppTheme, colors, ITEM_CONTENT_SPACING, spacing } from '@/components/theme';

const NAME_WIDTHS = [118, 96, 132];

/** Stands in for the rows of a day until they have come. */
export const RowPlaceholders = () =>
  NAME_WIDTHS.map((nameWidth) => (
    <View key={nameWidth} style={styles.row}>
      <View style={styles.first}>
        <LoadingPlaceholder loading width={26} height={26} style={styles.round} />
        <LoadingPlaceholder loading width={nameWidth} height={16} />
        <LoadingPlaceholder loading width={86} height={24} style={styles.end} />
      </View>
      <View style={styles.line} />
      <View style={styles.times}>
        <LoadingPlaceholder loading width={64} height={18} />
        <LoadingPlaceholder loading width={44} height={14} />
        <LoadingPlaceholder loading width={64} height={18} />
      </View>
      <LoadingPlaceholder loading width={112} height={32} style={[styles.round, styles.button]} />
    </View>
  ));

const styles = StyleSheet.create({
  row: {
    ...AppTheme.borderLightBottom,
    paddingHorizontal: spacing('lg'),
    paddingVertical: spacing('md'),
    backgroundColor: colors.white,
  },
  first: { ...AppTheme.row, height: 34, gap: spacing('sm') },
  end: { marginStart: 'auto' },
  round: { borderRadius: 16 },
  line: { height: 4, marginVertical: ITEM_CONTENT_SPACING, borderRadius: 2, backgroundColor: colors.lightGrey },
  times: { ...AppTheme.rowBetween, height: 24 },
  button: { marginTop: spacing('sm') },
});
