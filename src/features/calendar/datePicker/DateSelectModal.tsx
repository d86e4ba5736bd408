import { useEffect, useEffectEvent, useState } from 'react';
import { AppCenterModal, type AppCenterModalProps } from '@/components/dialogs/AppCenterModal';
import { ConfirmCancelButtons } from '@/components/dialogs/dialogButtons';
import { useOpenings } from '@/components/dialogs/useOpenings';
import { colors } from '@/components/theme';
import { type DateInput, type Dayjs, toDay } from '@/domain/dates/dates';
import { t } from '@/i18n';
import { AppCalendar, type AppCalendarProps } from './AppCalendar';
import { toDateValue } from './dateValue';
import { modalStyles } from './modalStyles';
import type { MarkedDates } from './MonthDay';

export interface DateSelectSettings {
  /** Every pressed day is handed over at once, and so is the one it opens on; the button only closes. */
  dayPressUpdates?: boolean;
  markedDates?: MarkedDates;
  calendarProps?: AppCalendarProps;
  modalProps?: Partial<AppCenterModalProps>;
}

interface Answers<Day> {
  setDate?: (day: Day) => void;
  /** Asked before a confirmed day is handed over: false keeps the modal open. */
  dateSelectConfirmation?: (day: Day) => boolean;
}

export type DateSelectProps = DateSelectSettings & {
  visible?: boolean;
  onClose?: () => void;
  /** The day to start from; today unless given. */
  date?: DateInput | null;
} & (({ formatted: true } & Answers<string>) | ({ formatted?: false } & Answers<Dayjs>));

/** Picks one day: as "YYYY-MM-DD" when `formatted`, else as a date value. */
export const DateSelectModal = (props: DateSelectProps) => (
  <AppCenterModal
    tapToDismiss
    visible={props.visible}
    onRequestClose={props.onClose}
    containerStyle={modalStyles.box}
    {...props.modalProps}
  >
    <DateSelect {...props} />
  </AppCenterModal>
);

export function DateSelect(props: DateSelectProps) {
  const openings = useOpenings(props.visible);
  return <Selector key={openings} {...props} />;
}

function Selector(props: DateSelectProps) {
  const { date, onClose, dayPressUpdates, markedDates, calendarProps } = props;
  const [pick, setPick] = useState(() => toDateValue(date));
  const day = toDay(pick);

  const handOver = (value: Dayjs) => (props.formatted ? props.setDate?.(toDay(value)) : props.setDate?.(value));
  const onOpen = useEffectEvent(() => dayPressUpdates && handOver(pick));
  useEffect(() => void onOpen(), []);

  const press = (value: Dayjs) => {
    setPick(value);
    if (dayPressUpdates) handOver(value);
  };
  const confirm = () => {
    const allowed = props.formatted ? props.dateSelectConfirmation?.(day) : props.dateSelectConfirmation?.(pick);
    if (allowed === false) return;
    handOver(pick);
    onClose?.();
  };
  const marks = { ...markedDates, [day]: { ...markedDates?.[day], selected: true, selectedColor: colors.darkGrey } };
  return (
    <>
      <AppCalendar date={pick} {...calendarProps} setDate={press} markedDates={marks} />
      {dayPressUpdates ? (
        <ConfirmCancelButtons confirmTitle={t('common:close')} onConfirm={onClose} style={modalStyles.footer} />
      ) : (
        <ConfirmCancelButtons onCancel={onClose} onConfirm={confirm} style={modalStyles.footer} />
      )}
    </>
  );
}
