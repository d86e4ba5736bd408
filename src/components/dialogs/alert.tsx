import { createContext, type ReactNode, use } from 'react';
import type { Alert, AlertButton as PlainAlertButton } from '@/domain/platform/alerts';
import type { SvgId } from '../icons/Icon';

export interface AlertButton extends PlainAlertButton {
  /** Colours the label red in the browser. */
  cancel?: boolean;
}

/** What the browser's alert can show besides; phones leave it out. */
export interface AlertOptions extends NonNullable<Parameters<Alert>[3]> {
  /** Draws in place of the title and the message. */
  customContentRenderer?: () => ReactNode;
  titleIcon?: SvgId;
  /** Draws between the message and the buttons. */
  renderAfterHeader?: () => ReactNode;
  tapToDismiss?: boolean;
}

export type ShowAlert = (title: string, message: string, buttons?: AlertButton[], options?: AlertOptions) => void;

export const AlertContext = createContext<{ alert: ShowAlert }>({ alert: () => {} });

export const useAlert = (): ShowAlert => use(AlertContext).alert;
