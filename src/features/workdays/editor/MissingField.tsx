import { createContext, use, useRef } from 'react';
import { type NativeScrollEvent, type NativeSyntheticEvent, View, type ViewProps } from 'react-native';
import type { KeyboardAwareScrollViewRef } from 'react-native-keyboard-controller';
import { useOnChange } from '@/components/hooks/hooks';

interface Refusals {
  count: number;
  show: (field: View) => void;
}

export const RefusalsContext = createContext<Refusals>({ count: 0, show() {} });

/** Around a field: it is scrolled into view when a press was refused for what is missing in it. */
export function MissingField({ isMissing, ...view }: ViewProps & { isMissing?: boolean }) {
  const field = useRef<View>(null);
  const { count, show } = use(RefusalsContext);
  useOnChange(count, () => isMissing && field.current && show(field.current));
  return <View collapsable={false} {...view} ref={field} />;
}

/** For the scroll view that holds such fields, and the view around it. */
export function useMissingFields(count: number) {
  const frame = useRef<View>(null);
  const scroller = useRef<KeyboardAwareScrollViewRef>(null);
  const offset = useRef(0);
  const answered = useRef(count);

  const show = (field: View) => {
    // The first of them, from the top.
    if (answered.current === count) return;
    answered.current = count;
    frame.current?.measureInWindow((_frameX, top, _frameWidth, height) =>
      field.measureInWindow((_x, y, _width, fieldHeight) => {
        const hidden = Math.min(y - top, 0) || Math.max(y + fieldHeight - top - height, 0);
        if (hidden) scroller.current?.scrollTo({ y: offset.current + hidden });
      }),
    );
  };
  const onScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    offset.current = nativeEvent.contentOffset.y;
  };
  return { frame, refusals: { count, show }, scrollProps: { ref: scroller, onScroll, scrollEventThrottle: 32 } };
}
