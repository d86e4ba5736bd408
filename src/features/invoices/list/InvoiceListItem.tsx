import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { LoadingPlaceholder } from '@/components/feedback/LoadingPlaceholder';
import { RowSurface } from '@/components/surfaces/RowSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, HORIZONTAL_PADDING, spacing } from '@/components/theme';
import { getGeneralValue } from '@/domain/invoices/fields';
import { formatInvoiceDate } from '@/domain/invoices/settings';
import type { Invoice } from '@/domain/records/invoice';
import type { Employee } from '@/domain/records/people';
import { t } from '@/i18n';
import { InvoiceLabel } from './InvoiceLabel';
import { Creator, formatTotal, OPTIONS_WIDTH, OptionsButton } from './rowParts';

export interface InvoiceListItemProps {
  invoice: Invoice;
  currencyCode?: string;
  clientName?: string;
  /** Shown to admins. */
  creator?: Employee;
  isAdmin: boolean;
  onPress: (invoice: Invoice) => void;
  onOptionPress?: (invoice: Invoice) => void;
}

export const InvoiceListItem = memo(function InvoiceListItem(props: InvoiceListItemProps) {
  const { invoice, currencyCode, clientName, creator, isAdmin, onPress, onOptionPress } = props;
  return (
    <View style={[AppTheme.borderLightBottom, styles.frame]}>
      <RowSurface
        onPress={() => onPress(invoice)}
        style={[AppTheme.listItem, styles.row, onOptionPress && styles.room]}
      >
        <View style={[AppTheme.flex, styles.texts]}>
          <Text style={AppTheme.titleMedium}>{formatTotal(invoice, currencyCode)}</Text>
          {!!clientName && <Text numberOfLines={1}>{clientName}</Text>}
          <Text style={AppTheme.textSmallMeta}>#{getGeneralValue(invoice.settings, 'invoiceNumber')}</Text>
          <Text style={AppTheme.textSmallMeta}>{`${t('common:created')} ${formatInvoiceDate(invoice.createdAt)}`}</Text>
          {isAdmin && creator && <Creator creator={creator} textStyle={AppTheme.textSmall} />}
        </View>
        <InvoiceLabel invoice={invoice} />
      </RowSurface>
      {onOptionPress && (
        <View style={styles.options}>
          <OptionsButton onPress={() => onOptionPress(invoice)} />
        </View>
      )}
    </View>
  );
});

/** Stands in for the first row while the invoices load, and is as high. */
export const InvoicePlaceholder = ({ isAdmin }: { isAdmin: boolean }) => (
  <View style={[AppTheme.borderLightBottom, AppTheme.listItem, styles.row]}>
    <View style={styles.texts}>
      {(isAdmin ? [22, 18, 18, 22] : [22, 18, 18]).map((height, index) => (
        <LoadingPlaceholder key={index} loading width={140} height={height} />
      ))}
    </View>
  </View>
);

const styles = StyleSheet.create({
  frame: { justifyContent: 'center' },
  row: { gap: spacing('md'), paddingVertical: spacing('md') },
  room: { paddingEnd: HORIZONTAL_PADDING + OPTIONS_WIDTH },
  texts: { gap: spacing('xxs') },
  options: { position: 'absolute', end: HORIZONTAL_PADDING },
});
