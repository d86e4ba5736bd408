import Animated from 'react-native-reanimated';

/** A view with a style that moves by itself: key frames, or what `useFade` gives. */
export const MotionView = Animated.View;
