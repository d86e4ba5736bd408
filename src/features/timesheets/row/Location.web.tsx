import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import type { WorkDayBreak } from '@/domain/records/workDay';
import { numberWithSuffix } from '@/domain/utils/format';
import { t } from '@/i18n';
import { describePlace, type LocationProps } from './addresses';
import { rowStyles } from './rowStyles';

/** The browser has no map screen: it lists the addresses of the work day and of its breaks. */
export const Location = memo(function Location({ workDay, style }: LocationProps) {
  const { startPosition, startLocation, endPosition, endLocation, breaks } = workDay;
  return (
    <View style={[rowStyles.box, styles.table, style]}>
      <View style={rowStyles.boxTitle}>
        <Icon svgId={SvgIds.location} size={17} tint={colors.red} />
        <Text style={AppTheme.subtitleSmall}>{t('common:location')}</Text>
      </View>
      <View>
        <View style={AppTheme.rowBetween}>
          <Text style={AppTheme.textExtraSmallMeta}>{t('common:start')}</Text>
          <Text style={AppTheme.textExtraSmallMeta}>{t('work_day:end')}</Text>
        </View>
        <Pair places={{ startPosition, endPosition, startAddress: startLocation, endAddress: endLocation }} />
      </View>
      {breaks?.map((entry, index) => (
        <Pair key={index} title={`${numberWithSuffix(index + 1)} ${t('common:break')}`} places={entry} />
      ))}
    </View>
  );
});

function Pair({ title, places }: { title?: string; places?: Partial<WorkDayBreak> }) {
  const { startPosition, startAddress, endPosition, endAddress } = places ?? {};
  if (!startPosition && !endPosition) return null;
  return (
    <View>
      {!!title && <Text style={AppTheme.inputHeader}>{title}</Text>}
      <View style={styles.columns}>
        <Text style={[styles.address, !startAddress && styles.unknown]}>
          {describePlace(startPosition, startAddress)}
        </Text>
        <Text style={[styles.address, rowStyles.endAligned, !endAddress && styles.unknown]}>
          {describePlace(endPosition, endAddress)}
        </Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  table: { gap: spacing('xs') },
  columns: { flexDirection: 'row', gap: spacing('lg') },
  address: { ...AppTheme.textSmall, ...AppTheme.webStartAddress },
  unknown: { color: colors.empty },
});
