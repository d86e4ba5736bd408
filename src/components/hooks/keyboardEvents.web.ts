/** The browser keeps its keyboard to itself. */
export const KeyboardEvents = { addListener: () => ({ remove: () => {} }) };
export const onKeyboardHide = () => () => {};
