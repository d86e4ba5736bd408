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

export const Creator = ({ creator, textStyle }: { creator: Employee; textStyle?: StyleProp<TextStyle> }) => (
  <View style={[AppTheme.row, styles.creator]}>
    <Avatar user={creator} size={22} />
    <Text numberOfLines={1} style={[AppTheme.flex, textStyle]}>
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

const styles = StyleSheet.create({ creator: { gap: spacing('sm') }, disc: { borderWidth: 0 } });
