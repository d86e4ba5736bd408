const DOUBLE_CLICK = 500;
/** How far apart a finger's two taps land, in points. */
const SAME_PLACE = 20;

let first = { x: 0, y: 0, time: -Infinity };
let isSecond = false;
let hasChanged = false;
let isDeaf = false;

/** A dialog has opened or closed: the second press of a double click would meet something else than the first. */
export function endDoubleClick(): void {
  hasChanged = true;
}

function onPress({ pageX: x, pageY: y, timeStamp: time }: PointerEvent): void {
  isSecond = time - first.time < DOUBLE_CLICK && Math.hypot(x - first.x, y - first.y) < SAME_PLACE;
  isDeaf = isSecond && hasChanged;
  if (isDeaf) return;
  first = { x, y, time };
  hasChanged = false;
}

function ignore(event: Event): void {
  // A finger's mouse events come only when it is lifted.
  if (event.type === 'mousedown' && isSecond && hasChanged) isDeaf = true;
  // Keys and screen readers click without a press.
  if (!isDeaf || (event.type === 'click' && (event as MouseEvent).detail === 0)) return;
  event.stopPropagation();
  // Browsers let nobody prevent touches here. The mouse events that follow them are prevented.
  if (event instanceof MouseEvent) event.preventDefault();
}

document.addEventListener('pointerdown', onPress, true);
for (const type of ['touchstart', 'touchmove', 'touchend', 'mousedown', 'click']) {
  document.addEventListener(type, ignore, true);
}
