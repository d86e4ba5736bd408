import { t } from '@/i18n';
import { useToast } from '../feedback/toast';

/**
 * The text of a number field as it is passed on, or nothing when it is no number: the first decimal comma becomes a
 * point, and Arabic and Persian digits become Latin ones.
 */
export function readNumberText(typed: string): string | undefined {
  const text = typed.replace(/[٠-٩۰-۹]/g, (digit) => String(digit.charCodeAt(0) & 0xf)).replace(/[,٫]/, '.');
  return text === '' || Number.isFinite(Number(text)) ? text : undefined;
}

/** Passes numbers on and answers everything else with a toast. */
export function useNumberChange(onChangeText?: (text: string) => void) {
  const toast = useToast();
  return (typed: string) => {
    const text = readNumberText(typed);
    if (text === undefined) toast.show(t('common:only_enter_numbers'));
    else onChangeText?.(text);
  };
}
