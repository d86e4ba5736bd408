import { StyleSheet, View } from 'react-native';
import { ChoiceSurface } from '@/components/surfaces/ChoiceSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors } from '@/components/theme';
import { t } from '@/i18n';
import type { UsageOrder } from '../../usage';

const ORDERS: readonly UsageOrder[] = ['new', 'active', 'usage'];

/** By what the companies are sorted. */
export function OrderTabs({ order, onChange }: { order: UsageOrder; onChange: (order: UsageOrder) => void }) {
  return (
    <View role="tablist" style={[AppTheme.row, AppTheme.borderLightBottom]}>
      {ORDERS.map((value) => {
        const selected = value === order;
        return (
          <ChoiceSurface
            key={value}
            role="tab"
            aria-selected={selected}
            onPress={() => !selected && onChange(value)}
            style={[AppTheme.alignCenter, styles.tab, selected && styles.selected]}
          >
            <Text style={selected ? AppTheme.subtitleWhite : AppTheme.subtitle}>{t(`analytics:${value}`)}</Text>
          </ChoiceSurface>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  tab: { flex: 1, height: 55 },
  selected: { backgroundColor: colors.highlight },
});
