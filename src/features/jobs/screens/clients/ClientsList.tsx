import { useCallback } from 'react';
import { StyleSheet } from 'react-native';
import { EmptyText } from '@/components/feedback/emptyStates';
import { SvgIds } from '@/components/icons/Icon';
import type { AnimatedFlatListProps } from '@/components/scrolling/animatedFlatListProps';
import { CardList } from '@/components/scrolling/CardList';
import { TableCell, TableHeaders } from '@/components/scrolling/table';
import { RowSurface } from '@/components/surfaces/RowSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import type { Client } from '@/domain/records/client';
import { t } from '@/i18n';

interface ClientsListProps extends Pick<AnimatedFlatListProps<Client>, 'onRefresh' | 'scrollY'> {
  clients: readonly Client[];
  onPress: (client: Client) => void;
}

const COLUMNS = [
  ['name', 'common:name', 1],
  ['businessName', 'common:company_name', 1],
  // An address has no place to break.
  ['email', 'common:email', 1.7],
  ['phoneNumber', 'contacts:phone_number_placeholder', 1],
] as const;

/** A table in the wide layout, else only the names. */
export function ClientsList({ clients, onPress, ...list }: ClientsListProps) {
  const { webLayout } = useDimensions();
  const renderItem = useCallback(
    ({ item }: { item: Client }) =>
      webLayout ? (
        <TableCell
          data={item}
          dataCells={COLUMNS.map(([field, , flex]) => ({ text: item[field] || '-', flex }))}
          onPress={onPress}
        />
      ) : (
        <RowSurface onPress={() => onPress(item)} style={[AppTheme.listItem, AppTheme.borderLightBottom]}>
          <Text numberOfLines={1} style={AppTheme.subtitleMedium}>
            {item.name}
          </Text>
        </RowSurface>
      ),
    [webLayout, onPress],
  );
  return (
    <CardList
      {...list}
      data={clients}
      keyExtractor={({ id }) => id}
      renderItem={renderItem}
      ListHeaderComponent={
        webLayout ? <TableHeaders headers={COLUMNS.map(([, title, flex]) => ({ title: t(title), flex }))} /> : null
      }
      ListEmptyComponent={<EmptyText svgId={SvgIds.teamChat} title={t('common:no_clients')} style={styles.empty} />}
    />
  );
}

const styles = StyleSheet.create({ empty: { paddingVertical: spacing('xxl') } });
