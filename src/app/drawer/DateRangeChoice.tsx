import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { DrawerItem } from '@/components/drawer/DrawerItem';
import { SvgIds } from '@/components/icons/Icon';
import { AppTheme, colors, spacing } from '@/components/theme';
import { DateRangeModes } from '@/domain/constants';
import { changeDateRangeMode } from '@/features/calendar';
import { t } from '@/i18n';
import { useAppDispatch, useAppSelector } from '@/store/hooks';

const choices = [
  { mode: DateRangeModes.payPeriod, text: 'drawer:pay_period', icon: SvgIds.payPeriodView },
  { mode: DateRangeModes.monthly, text: 'drawer:month', icon: SvgIds.monthView },
] as const;

/** Whether the calendars show pay periods or months. */
export const DateRangeChoice = memo(function DateRangeChoice({ onChosen }: { onChosen: () => void }) {
  const dispatch = useAppDispatch();
  const current = useAppSelector((state) => state.dates.dateRangeMode);
  return (
    <View role="radiogroup" style={styles.band}>
      {choices.map(({ mode, text, icon }) => (
        <DrawerItem
          key={mode}
          icon={icon}
          text={t(text)}
          checked={mode === current}
          onPress={() => {
            dispatch(changeDateRangeMode(mode));
            onChosen();
          }}
        />
      ))}
    </View>
  );
});

const styles = StyleSheet.create({
  band: { paddingVertical: spacing('xs'), backgroundColor: colors.bg, ...AppTheme.borderLightTop },
});
