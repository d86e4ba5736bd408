import type { ComponentProps } from 'react';
import { KeyboardAwareScrollView } from 'react-native-keyboard-controller';
import { scrollDefaults } from '../scrolling/ScrollView';

/** Keeps the field that is being written in over the keyboard. */
export const KeyboardScrollView = (props: ComponentProps<typeof KeyboardAwareScrollView>) => (
  <KeyboardAwareScrollView {...scrollDefaults} {...props} />
);
