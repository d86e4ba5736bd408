import { useState } from 'react';
import { Platform, type TextInputKeyPressEvent } from 'react-native';
import { toPlainNumber } from '@/domain/utils/typedNumber';
import { t } from '@/i18n';
import { useToast } from '../feedback/toast';
import type { TextInputProps } from './TextInput';

/** The text of a number field as it is passed on, or nothing when it is no number. */
export function readNumberText(typed: string, toPlain: (typed: string) => string = toPlainNumber): string | undefined {
  // A point that comes first would be refused, and the 5 of ".5" would count alone.
  const text = toPlain(typed).replace(/^-?(?=\.$)/, '$&0');
  return text === '' || (text.trim() && Number.isFinite(Number(text))) ? text : undefined;
}

/** Passes numbers on, together with what was typed, and answers everything else with a toast. */
export function useNumberChange(
  value: string | undefined,
  onChange?: (text: string, typed: string) => void,
  toPlain?: (typed: string) => string,
) {
  const toast = useToast();
  return (typed: string) => {
    const text = readNumberText(typed, toPlain);
    if (text !== undefined) return onChange?.(text, typed);
    toast.show(t('common:only_enter_numbers'));
    // A sign that has taken the place of a number: the digits after it must not be added to the old one.
    if (value && !/[\p{Nd}.,٫]/u.test(typed)) onChange?.('', '');
  };
}

/** Keeps wrong keys out of a browser's field, where a selected number stays for the next digits to replace it. */
export function useNumberKeys(onKeyPress?: TextInputProps['onKeyPress'], toPlain?: (typed: string) => string) {
  const toast = useToast();
  return (event: TextInputKeyPressEvent) => {
    onKeyPress?.(event);
    if (Platform.OS !== 'web' || event.isDefaultPrevented()) return;
    const { key = '', ctrlKey, metaKey, altKey, target }: Partial<KeyboardEvent> = event.nativeEvent;
    if (key.length !== 1 || ctrlKey || metaKey || altKey) return;
    if (!(target instanceof HTMLInputElement) || target.readOnly) return;
    const { value, selectionStart, selectionEnd } = target;
    const typed = value.slice(0, selectionStart ?? value.length) + key + value.slice(selectionEnd ?? value.length);
    if (readNumberText(typed, toPlain) !== undefined) return;
    event.preventDefault();
    toast.show(t('common:only_enter_numbers'));
  };
}

const NO_ENTRY = { text: '', typed: '' };

/** Gives what is being typed, for the field to show it instead of the number that was read: "1," may still become "1,200". */
export function useTypedNumber(
  value: string | undefined,
  onChangeText: (text: string) => void,
  toPlain?: (typed: string) => string,
) {
  const [entry, setEntry] = useState(NO_ENTRY);
  const change = useNumberChange(
    value,
    (text, typed) => {
      // With a key less, what stands between thousands would be refused.
      setEntry(/^[^:h]*\d[\s'’][^:h]*$/i.test(typed) ? NO_ENTRY : { text, typed });
      onChangeText(text);
    },
    toPlain,
  );
  /** Who comes back goes on from the number: a key less would make decimals of "1,200". */
  const leave = () => setEntry(NO_ENTRY);
  return { typed: entry.text === value ? entry.typed : undefined, change, leave };
}
