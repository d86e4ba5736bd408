import { useEffect, useRef } from 'react';
import { View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import type { SwipeAreaProps } from './SwipeArea';

/** A mouse that moved this far between down and up was dragged, not clicked. */
const CLICK_SLACK = 8;
const mark: object = { dataSet: { swipeArea: '' } };

/** A view that is dragged sideways. What lies in it can still be pressed and scrolled. */
export function SwipeArea({ gesture, ...view }: SwipeAreaProps) {
  const area = useRef<View>(null);
  // A page moves with the mouse, so a drag ends on the control where it began, which would take it for a click.
  useEffect(() => {
    const element = area.current;
    if (!(element instanceof HTMLElement)) return;
    let downAt: number | undefined;
    const down = (event: PointerEvent) => (downAt = event.clientX);
    const click = (event: MouseEvent) => {
      if (event.detail > 0 && Math.abs(event.clientX - (downAt ?? event.clientX)) > CLICK_SLACK)
        event.stopPropagation();
    };
    element.addEventListener('pointerdown', down, true);
    element.addEventListener('click', click, true);
    return () => {
      element.removeEventListener('pointerdown', down, true);
      element.removeEventListener('click', click, true);
    };
  }, []);
  return (
    <>
      {/* Each list inside would else claim sideways touches for itself. */}
      <style href="swipe-area" precedence="default">
        {'[data-swipe-area] * { touch-action: pan-y pinch-zoom; }'}
      </style>
      <GestureDetector gesture={gesture} touchAction="pan-y">
        <View {...mark} {...view} ref={area} />
      </GestureDetector>
    </>
  );
}
