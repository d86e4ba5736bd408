import { useRef, useState } from 'react';
import { Platform, type TextInput, type TextInputKeyPressEvent } from 'react-native';
import { takeTimeSign } from '@/components/inputs/timeSign';
import { padStartingZeros } from '@/domain/utils/format';
import {
  type ClockType,
  clockTypes,
  limitTyped,
  type TimeChange,
  toHourInputFormat,
  toHourOutputFormat,
} from './clockMaths';
import { splitTime, toPlainTime } from './typedTime';

interface Entry {
  field: ClockType;
  text: string;
  /** Those that the text gave. After a press on the other half of the day, the field shows the new ones instead. */
  hours: number;
  /** The time that comes back when the text is deleted. */
  before: { hours: number; minutes: number };
}

interface Time {
  hours: number;
  minutes: number;
  is24Hour: boolean;
  onChange: (change: TimeChange) => void;
}

/**
 * What is typed into the two fields of a time. Each empties itself for that, and shows its value again once it is left. That of
 * the hours takes the minutes, too, as in "0830", which show in their own field at once.
 */
export function useTypedTime({ hours, minutes, is24Hour, onChange }: Time) {
  const minuteField = useRef<TextInput>(null);
  const [entry, setEntry] = useState<Entry | null>(null);

  const start = (field: ClockType): Entry => ({ field, text: '', hours, before: { hours, minutes } });
  // Phones tell of a change of focus only later, when the minutes may have their first digit.
  const enter = (field: ClockType) => setEntry((current) => (current?.field === field ? current : start(field)));
  /** Who presses a field again begins anew: "16", corrected to "17", is no "1617". */
  const pressed = (field: ClockType): object => {
    const restart = () =>
      setEntry((current) =>
        current?.field === field ? { ...current, text: '', before: { ...current.before, minutes } } : start(field),
      );
    return Platform.OS === 'web' ? { onClick: restart } : { onPressIn: restart };
  };
  const leave = (field: ClockType) => setEntry((current) => (current?.field === field ? null : current));
  const goToMinutes = (text = '') => {
    setEntry({ ...start(clockTypes.minutes), text: limitText(text) });
    minuteField.current?.focus();
  };

  const typeTime = (text: string) => {
    if (text.endsWith('.')) return goToMinutes();
    const typed = splitTime(text);
    if (typed.minutes && typed.minutes.length > 2) return;
    // The 12 on the way from 9 to 11 makes no afternoon.
    const { before } = entry?.hours === hours ? entry : start(clockTypes.hours);
    const typedHours = typed.hours ? limitTyped(Number(typed.hours), 24) : before.hours;
    const to = toHourOutputFormat(typedHours, before.hours, is24Hour);
    onChange({ hours: to, minutes: typed.minutes ? toMinutes(typed.minutes) : before.minutes });
    if (text.includes('.')) goToMinutes(typed.minutes);
    else setEntry({ field: clockTypes.hours, text, hours: to, before });
  };
  const typeMinutes = (text: string) => {
    // A stray point. Minutes are whole.
    if (text === '0.') return;
    const { before } = entry ?? start(clockTypes.minutes);
    setEntry({ field: clockTypes.minutes, text: limitText(text), hours, before });
    onChange({ hours, minutes: text ? toMinutes(text) : before.minutes });
  };

  const typedIn = (field: ClockType) => (entry?.field === field ? entry.text : undefined);
  const typedHours = typedIn(clockTypes.hours);
  const isOutdated = typedHours && entry?.hours !== hours;
  return {
    hourField: {
      ...pressed(clockTypes.hours),
      typed: isOutdated ? padStartingZeros(toHourInputFormat(hours, is24Hour), 2) : typedHours,
      // As in "08:30".
      maxLength: 5,
      toPlain: toPlainTime,
      onFocus: () => enter(clockTypes.hours),
      onBlur: () => leave(clockTypes.hours),
      onChangeText: typeTime,
      onKeyPress: (event: TextInputKeyPressEvent) => takeTimeSign(event) && goToMinutes(),
      onSubmitEditing: () => goToMinutes(),
    },
    minuteField: {
      ...pressed(clockTypes.minutes),
      ref: minuteField,
      typed: typedIn(clockTypes.minutes),
      maxLength: 2,
      onFocus: () => enter(clockTypes.minutes),
      onBlur: () => leave(clockTypes.minutes),
      onChangeText: typeMinutes,
    },
  };
}

const toMinutes = (text: string): number => limitTyped(Number(text), 59);

/** Two digits that mean another number give way to it: 75 minutes are 59. */
const limitText = (text: string): string =>
  text.length < 2 || Number(text) === toMinutes(text) ? text : String(toMinutes(text));
