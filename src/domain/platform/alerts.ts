import type { Translate } from './translate';

export interface AlertButton {
  text: string;
  onPress?: () => void;
  style?: 'default' | 'cancel' | 'destructive';
}

/** Shows a dialog and returns at once. */
export type Alert = (
  title: string,
  message: string,
  buttons?: AlertButton[],
  options?: { cancelable?: boolean },
) => void;

export type Answers = 'common:no' | 'common:yes';

export function alertCommonError(alert: Alert, t: Translate<'errors:common_title' | 'errors:common_message'>): void {
  alert(t('errors:common_title'), t('errors:common_message'));
}

/** Says something that must be confirmed. */
export function presentAlert(alert: Alert, title: string, message: string, t: Translate<'common:ok'>): void {
  alert(title, message, [{ text: t('common:ok') }], { cancelable: false });
}

/** Lets a closing sheet go before the dialog opens. */
export function delayedAlert(alert: Alert, title: string, message: string, buttons?: AlertButton[]): void {
  setTimeout(() => alert(title, message, buttons), 200);
}

/** The warning tells what the deletion costs, where that is not plain to see. */
export function confirmDeleteItem(
  alert: Alert,
  t: Translate<'common:delete_item_title' | 'common:delete_item_message' | 'common:cancel' | 'common:delete'>,
  warning?: string,
): Promise<boolean> {
  const message = [t('common:delete_item_message'), warning].filter(Boolean).join('\n\n');
  return new Promise((resolve) =>
    alert(t('common:delete_item_title'), message, [
      { text: t('common:cancel'), onPress: () => resolve(false) },
      { text: t('common:delete'), onPress: () => resolve(true), style: 'destructive' },
    ]),
  );
}

export function askYesNo(alert: Alert, title: string, message: string, t: Translate<Answers>): Promise<boolean> {
  return new Promise((resolve) =>
    alert(title, message, [
      { text: t('common:no'), onPress: () => resolve(false) },
      { text: t('common:yes'), onPress: () => resolve(true) },
    ]),
  );
}
