import { View, type ViewProps } from 'react-native';
import { GestureDetector, type PanGesture } from 'react-native-gesture-handler';

export interface SwipeAreaProps extends ViewProps {
  gesture: PanGesture;
}

/** A view that is dragged sideways. What lies in it can still be pressed and scrolled. */
export const SwipeArea = ({ gesture, ...view }: SwipeAreaProps) => (
  <GestureDetector gesture={gesture}>
    <View collapsable={false} {...view} />
  </GestureDetector>
);
