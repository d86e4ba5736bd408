declare module 'react-native-web' {
  import type { ReactElement } from 'react';

  /** An element of the page that takes the toolkit's styles and accessibility properties. */
  export function unstable_createElement(type: string, props: Record<string, unknown>): ReactElement;
}
