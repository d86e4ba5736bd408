import type { ViewProps } from 'react-native';
import { isStrayTap, isUnderNew } from './doubleTaps';

/** The page takes the stray taps itself, also from what lies outside of the app's view. */
export const tapGuard: ViewProps = {};

let isDeaf = false;
/** A press has begun, of which no mouse event has come yet. */
let isPressed = false;

function onPress({ pageX: x, pageY: y, timeStamp: time }: PointerEvent): void {
  isDeaf = isStrayTap({ x, y, time });
  isPressed = true;
}

function ignore(event: Event): void {
  if (event.type === 'mousedown') {
    // A finger's mouse events come only when it is lifted: they would meet what has come under it meanwhile.
    isDeaf = isPressed && (isDeaf || isUnderNew());
    isPressed = false;
  }
  // Keys and screen readers click without a press, some of these with a mouse's events.
  if (!isDeaf || (event.type === 'click' && (event as MouseEvent).detail === 0)) return;
  event.stopPropagation();
  // Browsers let nobody prevent touches here. The mouse events that follow them are prevented.
  if (event instanceof MouseEvent) event.preventDefault();
}

document.addEventListener('pointerdown', onPress, true);
for (const type of ['touchstart', 'touchmove', 'touchend', 'mousedown', 'click']) {
  document.addEventListener(type, ignore, true);
}
