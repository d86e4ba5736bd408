import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { shadeColor } from '@/domain/company/colors';
import type { Invoice } from '@/domain/records/invoice';
import { t } from '@/i18n';

const LOOKS = [
  { status: 'draft', text: 'common:draft', color: colors.empty },
  { status: 'sent', text: 'common:sent', color: colors.highlight },
  { status: 'saved', text: 'common:saved', color: '#673ab7' },
] as const;

/** The invoice's status as a tag. */
export function InvoiceLabel({ invoice }: { invoice: Invoice }) {
  const look = LOOKS.find(({ status }) => status === invoice.status);
  if (!look) return null;
  const { text, color } = look;
  return (
    <View style={[styles.tag, { backgroundColor: shadeColor(color, 0.1), borderColor: shadeColor(color, 0.4) }]}>
      <Text numberOfLines={1} style={[AppTheme.subtitleSmall, { color }]}>
        {t(text)}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  tag: {
    minWidth: 60,
    maxWidth: '100%',
    alignItems: 'center',
    paddingHorizontal: spacing('sm'),
    paddingVertical: spacing('xxs'),
    borderWidth: 1,
    borderRadius: 6,
  },
});
