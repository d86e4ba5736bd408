/*
 * Shows one small button per usage order and marks the current one by its full style and
 * aria-pressed. The order lives with the caller: a press only hands the chosen value to onChange,
 * and a press on the current order does nothing.
 */
import { StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { AppTheme, spacing } from '@/components/theme';
import { t } from '@/i18n';
import type { UsageOrder } from '../../usage';

/**
 * The order of the buttons on screen. Each value is also the end of a translation key, so a new
 * one needs a text such as analytics:new.
 */
const ORDERS: readonly UsageOrder[] = ['new', 'active', 'usage'];

/** By what the companies are sorted. */
export function OrderTabs({ order, onChange }: { order: UsageOrder; onChange: (order: UsageOrder) => void }) {
  return (
    <View role="group" aria-label={t('common:order_by')} style={[AppTheme.row, styles.pills]}>
      {ORDERS.map((value) => (
        <ButtonSmall
          key={value}
          label={t(`analytics:${value}`)}
          lightStyle={value !== order}
          aria-pressed={value === order}
          onPress={() => value !== order && onChange(value)}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({ pills: { gap: spacing('sm') } });
