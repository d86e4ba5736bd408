import { useIsFocused } from '@react-navigation/native';
import type { ComponentType } from 'react';

/** Passes on whether the component's screen is the one in front. */
export function withNavigationFocus<Props extends object>(Component: ComponentType<Props & { isFocused: boolean }>) {
  return function WithNavigationFocus(props: Omit<Props, 'isFocused'>) {
    const isFocused = useIsFocused();
    return <Component {...(props as Props)} isFocused={isFocused} />;
  };
}
