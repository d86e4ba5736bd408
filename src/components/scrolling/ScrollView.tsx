import type { Ref } from 'react';
import { ScrollView as NativeScrollView, type ScrollViewProps as NativeScrollViewProps } from 'react-native';

/** No bars beside the content, and a press counts while the keyboard is open. */
export const scrollDefaults = {
  showsHorizontalScrollIndicator: false,
  showsVerticalScrollIndicator: false,
  keyboardShouldPersistTaps: 'handled',
} as const;

interface ScrollViewProps extends NativeScrollViewProps {
  ref?: Ref<NativeScrollView>;
}

/** What every page scrolls in. */
export const ScrollView = (props: ScrollViewProps) => <NativeScrollView {...scrollDefaults} {...props} />;
