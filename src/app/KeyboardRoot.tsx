/** Lets views follow the phone's keyboard. */
export { KeyboardProvider as KeyboardRoot } from 'react-native-keyboard-controller';
