import { type GestureResponderEvent, Platform } from 'react-native';
import { PressSurface, type PressSurfaceProps } from './PressSurface';

/** What rows, cards and swatches to choose from are pressed on. */
export const ChoiceSurface = (props: PressSurfaceProps) => <PressSurface {...bySpace(props.onPress)} {...props} />;

/** The browser's toolkit lets the space bar press plain buttons only. */
function bySpace(onPress: PressSurfaceProps['onPress']): object {
  if (Platform.OS !== 'web' || !onPress) return {};
  return {
    onKeyDown: (event: GestureResponderEvent & { key: string }) => {
      if (event.key !== ' ') return;
      event.preventDefault();
      onPress(event);
    },
  };
}
