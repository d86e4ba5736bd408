import { useMemo } from 'react';
import { type OffsetTime, parseTime } from '@/domain/dates/dates';
import { TimePickerModal, type TimePickerModalProps } from './TimePickerModal';
import { getStartingTime, type StartingTime } from './workingTime';

export interface TimeSelectModalProps extends StartingTime, Omit<TimePickerModalProps, 'onConfirm' | 'label'> {
  /** A time that was written in another zone comes back in that zone. */
  setTime?: (time: OffsetTime) => void;
  title?: string;
  closeOnConfirm?: boolean;
}

/** Picks a time, starting from the given one or from a likely one. */
export function TimeSelectModal(props: TimeSelectModalProps) {
  const {
    date,
    isStartTime,
    initialDate,
    startMinsAhead,
    anyDay,
    setTime,
    title,
    closeOnConfirm = true,
    ...picker
  } = props;
  const [given, initial] = [parseTime(date), parseTime(initialDate)];
  const start = useMemo(
    () => getStartingTime({ date: given, initialDate: initial, isStartTime, startMinsAhead, anyDay }),
    // By the instants: a default time has the seconds of the moment, and must not be made anew at every render.
    // oxlint-disable-next-line react-hooks/exhaustive-deps
    [given?.ms, initial?.ms, isStartTime, startMinsAhead, anyDay],
  );
  const confirm = (time: OffsetTime) => {
    if (closeOnConfirm) picker.onRequestClose?.();
    setTime?.(time);
  };
  return <TimePickerModal {...picker} date={start} label={title} onConfirm={confirm} />;
}
