/** Keeps the field that is being written in over the keyboard. */
export { KeyboardAwareScrollView as KeyboardScrollView } from 'react-native-keyboard-controller';
