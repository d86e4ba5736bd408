import { type ReactNode, useMemo, useState } from 'react';
import type { AlertButton, AlertOptions, ShowAlert } from './alert';
import { AlertContext } from './alert';
import { AppAlert } from './AppAlert';
import { useCloseWithScreen } from './useCloseWithScreen';
import { useModalState } from '../hooks/hooks';

interface Content extends AlertOptions {
  title: string;
  message: string;
  buttons: AlertButton[];
}

/** Holds the one alert of the page: another takes its place. */
export function AlertProvider({ children }: { children: ReactNode }) {
  const [visible, toggle, setVisible] = useModalState();
  const [content, setContent] = useState<Content>({ title: '', message: '', buttons: [] });
  // A question must not be answered for a screen that is gone, however it went.
  useCloseWithScreen(visible && content.buttons.length > 1, toggle(false), true);
  const control = useMemo(() => {
    const alert: ShowAlert = (title, message, buttons = [{ text: 'OK' }], options) => {
      setContent({ ...options, title, message, buttons: buttons.toReversed() });
      // A button of the alert that shows closes it after its action, which may be another alert.
      setTimeout(() => setVisible(true), 1);
    };
    return { alert };
  }, [setVisible]);
  return (
    <AlertContext value={control}>
      {children}
      <AppAlert {...content} visible={visible} onRequestClose={toggle(false)} />
    </AlertContext>
  );
}
