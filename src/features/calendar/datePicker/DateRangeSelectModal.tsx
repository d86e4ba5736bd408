import { type Ref, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppCenterModal } from '@/components/dialogs/AppCenterModal';
import { ConfirmCancelButtons } from '@/components/dialogs/dialogButtons';
import { type ModalHandle, useModalRef } from '@/components/dialogs/useModalRef';
import { useOpenings } from '@/components/dialogs/useOpenings';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, BORDER_RADIUS, colors, spacing } from '@/components/theme';
import { surface } from '@/components/theme/surface';
import { MOMENT_DATE_FORMAT } from '@/domain/constants';
import { makePeriodMarkedDays } from '@/domain/dates/dateRanges';
import { toDay } from '@/domain/dates/dates';
import { localizedMoment } from '@/domain/dates/localizedDates';
import type { DateRange } from '@/domain/records/dateRange';
import { type Lookup, t as translate } from '@/i18n';
import { chosenState } from '../access/chosenState';
import { AppCalendar } from './AppCalendar';
import { modalStyles } from './modalStyles';
import { changeRange, pickDay } from './rangePick';

interface DateRangeSelectProps {
  /** The days that are chosen already, and which of them its owner wants to change. */
  range?: DateRange;
  side?: keyof DateRange;
  /** Closing is left to the owner. */
  onConfirm: (range: DateRange) => void;
  onCancel?: () => void;
  t?: Lookup;
}

const BOX_FORMAT = 'DD/MM/YYYY';

/** Picks a range of days. Opened and closed through its ref. */
export function DateRangeSelectModal({
  ref,
  ...props
}: Omit<DateRangeSelectProps, 'onCancel'> & { ref?: Ref<ModalHandle> }) {
  const { visible, close } = useModalRef(ref);
  const openings = useOpenings(visible);
  return (
    <AppCenterModal tapToDismiss visible={visible} onRequestClose={close} containerStyle={modalStyles.box}>
      <DateRangeSelect key={openings} {...props} onCancel={close} />
    </AppCenterModal>
  );
}

export function DateRangeSelect({ range, side = 'start', onConfirm, onCancel, t = translate }: DateRangeSelectProps) {
  const [pick, setPick] = useState(() => changeRange(range, side));
  const { start, end, active } = pick;
  return (
    <>
      <View style={styles.boxes}>
        {(['start', 'end'] as const).map((side) => (
          <QuietSurface
            key={side}
            {...surface({ enter: side === active ? 'dialog' : undefined })}
            {...chosenState(side === active)}
            onPress={() => setPick({ ...pick, active: side })}
            style={[styles.box, side === active && styles.active]}
          >
            <Text style={AppTheme.inputHeader}>{t(`common:${side}`)}</Text>
            <Text numberOfLines={1} style={pick[side] ? AppTheme.subtitleMedium : AppTheme.textMediumMeta}>
              {pick[side] ? localizedMoment(pick[side]).format(BOX_FORMAT) : BOX_FORMAT}
            </Text>
          </QuietSurface>
        ))}
      </View>
      <AppCalendar
        date={range?.[side] || null}
        showHeader={false}
        markingType="period"
        markedDates={makePeriodMarkedDays(pick, MOMENT_DATE_FORMAT, colors)}
        setDate={(date) => setPick(pickDay(pick, toDay(date)))}
      />
      <ConfirmCancelButtons
        t={t}
        onCancel={onCancel}
        onConfirm={() => onConfirm({ start, end })}
        confirmDisabled={!start || !end}
        style={modalStyles.footer}
      />
    </>
  );
}

const styles = StyleSheet.create({
  boxes: { flexDirection: 'row', gap: spacing('md'), padding: spacing('lg'), paddingBottom: 0 },
  box: {
    flex: 1,
    paddingHorizontal: spacing('md'),
    paddingVertical: spacing('sm'),
    borderWidth: 2,
    borderColor: colors.borderLight,
    borderRadius: BORDER_RADIUS,
  },
  active: { borderColor: colors.highlight },
});
