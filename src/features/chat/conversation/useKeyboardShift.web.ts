import { useSharedValue } from 'react-native-reanimated';

/** The browser makes room for its keyboard by itself. */
export const useKeyboardShift = () => ({ shift: useSharedValue(0), keyboardHeight: 0 });
