export { KeyboardAwareScrollView as FormScrollView } from 'react-native-keyboard-controller';
