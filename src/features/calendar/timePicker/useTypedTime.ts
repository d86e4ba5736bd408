import { useRef, useState } from 'react';
import type { TextInput, TextInputKeyPressEvent } from 'react-native';
import { takeTimeSign } from '@/components/inputs/timeSign';
import { type ClockType, clockTypes, limitTyped, type TimeChange, toHourOutputFormat } from './clockMaths';
import { splitTime, toPlainTime } from './typedTime';

interface Entry {
  field: ClockType;
  text: string;
  /** From which the typing went on into the minutes. */
  hourDigits?: string;
}

interface Time {
  hours: number;
  minutes: number;
  is24Hour: boolean;
  onChange: (change: TimeChange) => void;
}

/** The two fields of a time as one to type in. Each empties itself for that, and shows its value again once it is left. */
export function useTypedTime({ hours, minutes, is24Hour, onChange }: Time) {
  const minuteField = useRef<TextInput>(null);
  const [entry, setEntry] = useState<Entry | null>(null);
  const typing = useRef({ from: hours, to: hours });

  // Phones tell of a change of focus only later, when the minutes may have their first digit.
  const enter = (field: ClockType) => setEntry((current) => (current?.field === field ? current : { field, text: '' }));
  const leave = (field: ClockType) => setEntry((current) => (current?.field === field ? null : current));
  const goToMinutes = (text = '', hourDigits?: string) => {
    setEntry({ field: clockTypes.minutes, text: limitText(text), hourDigits });
    minuteField.current?.focus();
  };

  const typeTime = (text: string) => {
    const typed = splitTime(text);
    if (typed.minutes && typed.minutes.length > 2) return;
    // The 12 on the way from 9 to 11 makes no afternoon; a press on the other half of the day meanwhile does.
    const from = hours === typing.current.to ? typing.current.from : hours;
    const to = typed.hours ? toHourOutputFormat(limitTyped(Number(typed.hours), 24), from, is24Hour) : hours;
    typing.current = { from, to };
    onChange({ hours: to, minutes: typed.minutes ? toMinutes(typed.minutes) : minutes });
    if (typed.minutes === undefined) setEntry({ field: clockTypes.hours, text: typed.hours });
    else goToMinutes(typed.minutes, typed.minutes && typed.hours);
  };
  const typeMinutes = (text: string) => {
    // A stray point. Minutes are whole.
    if (text === '0.') return;
    if (entry?.hourDigits && /^\d{3}$/.test(text)) return typeTime(entry.hourDigits + text);
    setEntry({ ...entry, field: clockTypes.minutes, text: limitText(text) });
    if (text) onChange({ hours, minutes: toMinutes(text) });
  };

  const typedIn = (field: ClockType) => (entry?.field === field ? entry.text : undefined);
  return {
    hourField: {
      typed: typedIn(clockTypes.hours),
      // As in "08:30".
      maxLength: 5,
      toPlain: toPlainTime,
      onFocus: () => {
        typing.current = { from: hours, to: hours };
        enter(clockTypes.hours);
      },
      onBlur: () => leave(clockTypes.hours),
      onChangeText: typeTime,
      onKeyPress: (event: TextInputKeyPressEvent) => takeTimeSign(event) && goToMinutes(),
      onSubmitEditing: () => goToMinutes(),
    },
    minuteField: {
      ref: minuteField,
      typed: typedIn(clockTypes.minutes),
      maxLength: entry?.hourDigits ? 3 : 2,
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
