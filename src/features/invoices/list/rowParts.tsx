import { type StyleProp, StyleSheet, type TextStyle, View } from 'react-native';
import { IconButton } from '@/components/buttons/IconButton';
import { SvgIds } from '@/components/icons/Icon';
import { Avatar } from '@/components/people/Avatar';
import { Text } from '@/components/text/Text';
import { AppTheme, iconSize, spacing } from '@/components/theme';
import { getInvoiceTotals } from '@/domain/invoices/sums';
import { localizeCurrency } from '@/domain/pay/money';
import type { Invoice } from '@/domain/records/invoice';
import type { Employee } from '@/domain/records/people';

export const formatTotal = ({ lineItems, settings }: Invoice, currencyCode: string | undefined): string =>
  localizeCurrency(getInvoiceTotals(lineItems, settings.taxAmount, currencyCode).total, currencyCode);

interface CreatorProps {
  creator: Employee;
  textStyle?: StyleProp<TextStyle>;
  /** The name stands below the portrait, and takes several lines. */
  isTight?: boolean;
}

export const Creator = ({ creator, textStyle, isTight }: CreatorProps) => (
  <View style={isTight ? styles.tight : [AppTheme.row, styles.creator]}>
    <Avatar user={creator} size={22} />
    <Text numberOfLines={isTight ? 5 : 1} style={isTight ? AppTheme.textSmall : [AppTheme.flex, textStyle]}>
      {creator.name || 'User'}
    </Text>
  </View>
);

export const OPTIONS_WIDTH = iconSize('xs') + 2 * spacing('md');

export const OptionsButton = ({ onPress }: { onPress: () => void }) => (
  <IconButton
    lightStyle
    slop="small"
    icon={SvgIds.moreDots}
    size={iconSize('xs')}
    onPress={onPress}
    style={styles.disc}
  />
);

const styles = StyleSheet.create({
  creator: { gap: spacing('sm') },
  tight: { gap: spacing('xxs') },
  disc: { borderWidth: 0 },
});
