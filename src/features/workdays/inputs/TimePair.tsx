import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { SvgIds } from '@/components/icons/Icon';
import { AppTheme, spacing } from '@/components/theme';
import { AppTimeInput } from '@/features/calendar/views';

type Field = Omit<ComponentProps<typeof AppTimeInput>, 'inputProps'> & { error?: boolean };

/** A start and an end beside each other. Their pickers show the day, for what goes past midnight. */
export const TimePair = ({ start, end }: { start: Field; end: Field }) => (
  <View style={styles.pair}>
    <TimeField {...start} />
    <TimeField {...end} />
  </View>
);

const TimeField = ({ error, modalProps, ...field }: Field) => (
  <View style={AppTheme.flex}>
    <AppTimeInput
      {...field}
      modalProps={{ ...modalProps, showDate: true }}
      inputProps={{ svgId: SvgIds.clock, error }}
    />
  </View>
);

const styles = StyleSheet.create({ pair: { flexDirection: 'row', gap: spacing('lg') } });
