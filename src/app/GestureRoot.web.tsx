/** Browsers need no root for gestures. */
export { View as GestureRoot } from 'react-native';
