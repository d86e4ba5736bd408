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

/** Below this width a table's columns have no room to spare. */
const ROOMY_WIDTH = 1080;

/** A table in the wide layout, else rows. */
export function InvoicesList(props: InvoicesListProps) {
  const { invoices, loaded, clients, employees, currencyCode, isAdmin, onInvoicePress, onOpenOptions, ...list } = props;
  const { webLayout, width } = useDimensions({ withDrawer: true });
  const isTight = width < ROOMY_WIDTH;
  const renderItem = useCallback(
    ({ item }: { item: Invoice }) => {
      const row = {
        invoice: item,
        currencyCode,
        clientName: clients[item.client]?.name || 'Client',
        creator: employees[item.createdBy],
        isAdmin,
        onPress: onInvoicePress,
        onOptionPress: onOpenOptions,
      };
      return webLayout ? <InvoiceTableRow {...row} isTight={isTight} /> : <InvoiceListItem {...row} />;
    },
    [webLayout, isTight, currencyCode, clients, employees, isAdmin, onInvoicePress, onOpenOptions],
  );
  return (
    <CardList
      {...list}
      data={invoices}
      keyExtractor={({ id }) => id}
      renderItem={renderItem}
      contentContainerStyle={webLayout && isTight && styles.tight}
      ListHeaderComponent={webLayout ? <InvoiceTableHeaders {...{ isAdmin, isTight }} /> : null}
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

const OPTIONS = { minWidth: OPTIONS_WIDTH, maxWidth: OPTIONS_WIDTH };

const ROOMY = {
  total: { minWidth: 108, maxWidth: 120, alignEnd: true },
  status: { minWidth: 64, maxWidth: 100 },
  client: {},
  number: { flex: 1.4 },
  date: {},
  author: { flex: 1.4 },
};
/** The least widths hold the longest words that can be known. */
const TIGHT = {
  total: { minWidth: 84, maxWidth: 120, alignEnd: true },
  status: { minWidth: 60, maxWidth: 60 },
  client: { flex: 1.2 },
  number: { flex: 0.9, minWidth: 66 },
  date: { flex: 0.7, minWidth: 52 },
  author: { flex: 1.25 },
};

interface TableProps {
  isAdmin: boolean;
  isTight: boolean;
}

function InvoiceTableHeaders({ isAdmin, isTight }: TableProps) {
  const columns = isTight ? TIGHT : ROOMY;
  return (
    <TableHeaders
      isTight={isTight}
      headers={[
        { ...columns.total, title: t('common:total') },
        { ...columns.status, title: t('common:status') },
        { ...columns.client, title: t('common:client') },
        { ...columns.number, title: t('common:invoice_number') },
        { ...columns.date, title: t('common:due') },
        { ...columns.date, title: t('common:created') },
        ...(isAdmin ? [{ ...columns.author, title: t('common:author') }] : []),
        { ...OPTIONS, title: '' },
      ]}
    />
  );
}

const InvoiceTableRow = memo(function InvoiceTableRow(props: InvoiceListItemProps & TableProps) {
  const { invoice, currencyCode, clientName, creator, isAdmin, isTight, onPress, onOptionPress } = props;
  const columns = isTight ? TIGHT : ROOMY;
  const renderStatus = () => (
    <View style={AppTheme.row}>
      <InvoiceLabel invoice={invoice} />
    </View>
  );
  const renderCreated = () => (
    <Text numberOfLines={3} style={isTight ? AppTheme.textSmallMeta : AppTheme.textMeta}>
      {formatInvoiceDate(invoice.createdAt)}
    </Text>
  );
  const author = creator ? { renderData: () => <Creator creator={creator} isTight={isTight} /> } : { text: '-' };
  return (
    <TableCell
      data={invoice}
      isTight={isTight}
      onPress={onPress}
      dataCells={[
        { ...columns.total, text: formatTotal(invoice, currencyCode) },
        { ...columns.status, renderData: renderStatus },
        { ...columns.client, text: clientName },
        { ...columns.number, text: getGeneralValue(invoice.settings, 'invoiceNumber') || '-' },
        { ...columns.date, text: getGeneralValue(invoice.settings, 'dueDate') || '-' },
        { ...columns.date, renderData: renderCreated },
        ...(isAdmin ? [{ ...columns.author, ...author }] : []),
        OPTIONS,
      ]}
      RightComponent={<OptionsButton onPress={() => onOptionPress?.(invoice)} />}
    />
  );
});

const styles = StyleSheet.create({
  tight: { marginHorizontal: spacing('md') },
  empty: { alignSelf: 'center', marginVertical: spacing('xxl') },
});
