import { KeyboardAwareScrollView, type KeyboardAwareScrollViewProps } from 'react-native-keyboard-controller';
import { scrollDefaults } from '../scrolling/ScrollView';

/** Keeps the field that is being written in over the keyboard. */
export const KeyboardScrollView = (props: KeyboardAwareScrollViewProps) => (
  <KeyboardAwareScrollView {...scrollDefaults} {...props} />
);
