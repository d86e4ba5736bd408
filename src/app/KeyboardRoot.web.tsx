/** The browser moves its pages out of the keyboard's way by itself. */
export { Fragment as KeyboardRoot } from 'react';
