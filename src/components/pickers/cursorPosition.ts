import type { Point } from './menuPlace';

// One pair of listeners for the page: lists are full of rows with menus.
let pointer: Point = { x: 0, y: 0 };
let usesKeys = false;

const followPointer = ({ pageX, pageY }: MouseEvent) => {
  pointer = { x: pageX, y: pageY };
  usesKeys = false;
};
document.addEventListener('mousemove', followPointer, true);
document.addEventListener('mousedown', followPointer, true);
document.addEventListener('keydown', () => (usesKeys = true), true);

/** Where the user is on the page: at the pointer, or at the focused control while the keyboard is in use. */
function getCursorPosition(): Point {
  const control = document.activeElement;
  if (!usesKeys || !control || control === document.body) return pointer;
  const { left, bottom } = control.getBoundingClientRect();
  return { x: left, y: bottom };
}

const cursor = { getCursorPosition };

export const useCursorPosition = () => cursor;
