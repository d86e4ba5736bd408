export interface Point {
  x: number;
  y: number;
}

// One pair of listeners for the page: lists are full of rows with menus.
let pointer: Point = { x: 0, y: 0 };
let press = { ...pointer, time: -Infinity };
let usesKeys = false;

const followPointer = ({ pageX, pageY }: MouseEvent) => {
  pointer = { x: pageX, y: pageY };
  usesKeys = false;
};
document.addEventListener('mousemove', followPointer, true);
document.addEventListener(
  'mousedown',
  (event) => {
    followPointer(event);
    press = { ...pointer, time: event.timeStamp };
  },
  true,
);
document.addEventListener('keydown', () => (usesKeys = true), true);

/** Where the user is on the page: at the pointer, or at the focused control while the keyboard is in use. */
function getCursorPosition(): Point {
  const control = document.activeElement;
  if (!usesKeys || !control || control === document.body) return pointer;
  const { left, bottom } = control.getBoundingClientRect();
  return { x: left, y: bottom };
}

/** The last press of a mouse or a finger. */
export const getLastPress = () => press;

const cursor = { getCursorPosition };

export const useCursorPosition = () => cursor;
