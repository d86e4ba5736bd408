import { useEffect, useRef } from 'react';
import { View } from 'react-native';
import { offerFocusTargets, recoverFocus } from '@/components/hosts/pageFocus';
import { pageInView } from '@/components/scrolling/pager';
import { AppTheme } from '@/components/theme';
import { surface } from '@/components/theme/surface';
import type { PageProps } from './Page';

/** The main landmark. It takes up the focus that the last screen dropped: where it was before, else at its start. */
export function Page({ isInFront, children }: PageProps) {
  const view = useRef<View>(null);
  const lastFocused = useRef<EventTarget>(null);
  useEffect(() => {
    const page = view.current;
    if (!isInFront || !(page instanceof HTMLElement)) return;
    const withdraw = offerFocusTargets(() => [lastFocused.current, page]);
    recoverFocus();
    const remember = ({ target }: FocusEvent) => (lastFocused.current = target);
    page.addEventListener('focusin', remember);
    return () => {
      withdraw();
      page.removeEventListener('focusin', remember);
    };
  }, [isInFront]);
  return (
    <View
      {...surface({ focus: 'none' })}
      {...pageInView(isInFront)}
      ref={view}
      role="main"
      tabIndex={-1}
      style={AppTheme.flex}
    >
      {children}
    </View>
  );
}
