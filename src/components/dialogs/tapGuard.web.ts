import type { ViewProps } from 'react-native';
import { endDoubleTap, isStrayTap, isUnderNew, notePress } from './doubleTaps';

/** The page takes the stray taps itself, also from what lies outside of the app's view. */
export const tapGuard: ViewProps = {};

/** A finger's mouse events come so soon after its press. */
const LONGEST_TAP = 1000;

let isDeaf = false;
let lastPress = -Infinity;
let pressed: Pressed | undefined;

interface Pressed {
  control: Element;
  name: string | null;
  box: DOMRect;
}

/** In points. What is pressed may grow or shrink a little. */
const MOST_MOVED = 15;

function onPress(event: PointerEvent): void {
  const { pageX: x, pageY: y, timeStamp: time } = event;
  // Forms and lists also change in place.
  if (pressed && !isInPlace(pressed)) endDoubleTap();
  isDeaf = isStrayTap({ x, y, time });
  if (!isDeaf) pressed = findControl(event);
  lastPress = time;
}

function findControl({ target }: Event): Pressed | undefined {
  const control = target instanceof Element ? target.closest('[tabindex="0"], button, a, input, textarea') : null;
  // A clock's hand tells two taps apart by itself.
  if (!control || control.getAttribute('role') === 'slider') return undefined;
  return { control, name: nameOf(control), box: control.getBoundingClientRect() };
}

/** A tick may be named after its state. */
const nameOf = (control: Element) =>
  control.hasAttribute('aria-checked') ? null : (control.getAttribute('aria-label') ?? control.textContent);

function isInPlace({ control, name, box }: Pressed): boolean {
  const { left, top } = control.getBoundingClientRect();
  const isThere = control.isConnected && Math.hypot(left - box.left, top - box.top) < MOST_MOVED;
  return isThere && nameOf(control) === name;
}

function ignore(event: Event): void {
  if (event.type === 'mousedown') {
    // They may meet something else than the press, which has come under the finger until it was lifted.
    const meetsNew = isUnderNew() && findControl(event)?.control !== pressed?.control;
    isDeaf = event.timeStamp - lastPress < LONGEST_TAP && (isDeaf || meetsNew);
  }
  // Keys and screen readers click without a press, some of these with a mouse's events.
  if (!isDeaf || (event.type === 'click' && (event as MouseEvent).detail === 0)) return;
  event.stopPropagation();
  // Browsers let nobody prevent touches here. The mouse events that follow them are prevented.
  if (event instanceof MouseEvent) event.preventDefault();
}

document.addEventListener('pointerdown', onPress, true);
document.addEventListener('keydown', notePress, true);
for (const type of ['touchstart', 'touchmove', 'touchend', 'mousedown', 'click']) {
  document.addEventListener(type, ignore, true);
}
