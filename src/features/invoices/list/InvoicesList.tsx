import { memo, useCallback } from 'react';
import { StyleSheet, View } from 'react-native';
import { EmptyText } from '@/components/feedback/emptyStates';
import { Spinner } from '@/components/feedback/Spinner';
import { SvgIds } from '@/components/icons/Icon';
import type { AnimatedFlatListProps } from '@/components/scrolling/animatedFlatListProps';
import { CardList } from '@/components/scrolling/CardList';
import { TableCell, TableHeaders } from '@/components/scrolling/table';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { getGeneralValue } from '@/domain/invoices/fields';
import { formatInvoiceDate } from '@/domain/invoices/settings';
import type { Client } from '@/domain/records/client';
import type { Invoice } from '@/domain/records/invoice';
import type { Employee } from '@/domain/records/people';
import { t } from '@/i18n';
import { InvoiceLabel } from './InvoiceLabel';
import { InvoiceListItem, type InvoiceListItemProps } from './InvoiceListItem';
import { Creator, formatTotal, OPTIONS_WIDTH, OptionsButton } from './rowParts';

interface InvoicesListProps extends Pick<AnimatedFlatListProps<Invoice>, 'onRefresh' | 'scrollY'> {
  invoices: readonly Invoice[];
  loaded: boolean;
  clients: Readonly<Record<string, Client>>;
  employees: Readonly<Record<string, Employee>>;
  currencyCode?: string;
  isAdmin: boolean;
  onInvoicePress: (invoice: Invoice) => void;
  onOpenOptions: (invoice: Invoice) => void;
}

/** What its columns need for whole words. */
const TABLE_WIDTH = 920;

/** A table where there is room for one, else rows. */
export function InvoicesList(props: InvoicesListProps) {
  const { invoices, loaded, clients, employees, currencyCode, isAdmin, onInvoicePress, onOpenOptions, ...list } = props;
  const { webLayout, width } = useDimensions({ withDrawer: true });
  const isTable = webLayout && width >= TABLE_WIDTH;
  const renderItem = useCallback(
    ({ item }: { item: Invoice }) => {
      const Row = isTable ? InvoiceTableRow : InvoiceListItem;
      return (
        <Row
          invoice={item}
          currencyCode={currencyCode}
          clientName={clients[item.client]?.name || 'Client'}
          creator={employees[item.createdBy]}
          isAdmin={isAdmin}
          onPress={onInvoicePress}
          onOptionPress={onOpenOptions}
        />
      );
    },
    [isTable, currencyCode, clients, employees, isAdmin, onInvoicePress, onOpenOptions],
  );
  return (
    <CardList
      {...list}
      data={invoices}
      keyExtractor={({ id }) => id}
      renderItem={renderItem}
      ListHeaderComponent={isTable ? <InvoiceTableHeaders isAdmin={isAdmin} /> : null}
      ListEmptyComponent={
        loaded ? (
          <EmptyText svgId={SvgIds.invoice} title={t('invoice:empty_message')} style={styles.empty} />
        ) : (
          <Spinner size="large" style={styles.empty} />
        )
      }
    />
  );
}

const TOTAL = { minWidth: 108, maxWidth: 120, alignEnd: true };
const STATUS = { minWidth: 64, maxWidth: 100 };
const WIDE = { flex: 1.4 };
const OPTIONS = { minWidth: OPTIONS_WIDTH, maxWidth: OPTIONS_WIDTH };

const InvoiceTableHeaders = ({ isAdmin }: { isAdmin: boolean }) => (
  <TableHeaders
    headers={[
      { ...TOTAL, title: t('common:total') },
      { ...STATUS, title: t('common:status') },
      { title: t('common:client') },
      { ...WIDE, title: t('common:invoice_number') },
      { title: t('common:due') },
      { title: t('common:created') },
      ...(isAdmin ? [{ ...WIDE, title: t('common:author') }] : []),
      { ...OPTIONS, title: '' },
    ]}
  />
);

const InvoiceTableRow = memo(function InvoiceTableRow(props: InvoiceListItemProps) {
  const { invoice, currencyCode, clientName, creator, isAdmin, onPress, onOptionPress } = props;
  const renderStatus = () => (
    <View style={AppTheme.row}>
      <InvoiceLabel invoice={invoice} />
    </View>
  );
  const renderCreated = () => (
    <Text numberOfLines={3} style={AppTheme.textMeta}>
      {formatInvoiceDate(invoice.createdAt)}
    </Text>
  );
  const author = creator ? { renderData: () => <Creator creator={creator} /> } : { text: '-' };
  return (
    <TableCell
      data={invoice}
      onPress={onPress}
      dataCells={[
        { ...TOTAL, text: formatTotal(invoice, currencyCode) },
        { ...STATUS, renderData: renderStatus },
        { text: clientName },
        { ...WIDE, text: getGeneralValue(invoice.settings, 'invoiceNumber') || '-' },
        { text: getGeneralValue(invoice.settings, 'dueDate') || '-' },
        { renderData: renderCreated },
        ...(isAdmin ? [{ ...WIDE, ...author }] : []),
        OPTIONS,
      ]}
      RightComponent={<OptionsButton onPress={() => onOptionPress?.(invoice)} />}
    />
  );
});

const styles = StyleSheet.create({ empty: { alignSelf: 'center', marginVertical: spacing('xxl') } });
