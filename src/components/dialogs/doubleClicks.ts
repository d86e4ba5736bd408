const DOUBLE_CLICK = 500;
/** How far apart a finger's two taps land, in points. */
const SAME_PLACE = 20;

let first = { x: 0, y: 0, time: -Infinity };
let hasChanged = false;
let isDeaf = false;

/** A dialog has opened or closed: the second press of a double click would meet something else than the first. */
export function endDoubleClick(): void {
  hasChanged = true;
}

function ignore(event: MouseEvent): void {
  event.stopPropagation();
  event.preventDefault();
}

const onPress = (event: MouseEvent) => {
  const { pageX: x, pageY: y, timeStamp: time } = event;
  const isSecond = time - first.time < DOUBLE_CLICK && Math.hypot(x - first.x, y - first.y) < SAME_PLACE;
  isDeaf = isSecond && hasChanged;
  if (isDeaf) return ignore(event);
  first = { x, y, time };
  hasChanged = false;
};

// Keys and screen readers click without a press.
const onClick = (event: MouseEvent) => event.detail > 0 && isDeaf && ignore(event);

document.addEventListener('mousedown', onPress, true);
document.addEventListener('click', onClick, true);
