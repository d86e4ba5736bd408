import type { ViewProps } from 'react-native';
import { endDoubleTap, isStrayTap, isUnderNew } from './doubleTaps';

/** The page takes the stray taps itself, also from what lies outside of the app's view. */
export const tapGuard: ViewProps = {};

/** A finger's mouse events come so soon after its press. */
const LONGEST_TAP = 1000;

let isDeaf = false;
let lastPress = -Infinity;
let pressed: ReturnType<typeof findControl>;

function onPress({ target, pageX: x, pageY: y, timeStamp: time }: PointerEvent): void {
  const next = findControl(target);
  // Forms and lists also change in place.
  if (next?.control !== pressed?.control || next?.name !== pressed?.name) endDoubleTap();
  isDeaf = isStrayTap({ x, y, time });
  if (!isDeaf) pressed = next;
  lastPress = time;
}

function findControl(target: EventTarget | null) {
  const control = target instanceof Element ? target.closest('[tabindex], [role], button, a, input, textarea') : null;
  // What is dragged tells two taps apart by itself.
  if (!control || control.getAttribute('role') === 'slider') return undefined;
  return { control, name: control.getAttribute('aria-label') ?? control.textContent };
}

function ignore(event: Event): void {
  if (event.type === 'mousedown') {
    // They would meet what has come under the finger until it was lifted.
    isDeaf = event.timeStamp - lastPress < LONGEST_TAP && (isDeaf || isUnderNew());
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
