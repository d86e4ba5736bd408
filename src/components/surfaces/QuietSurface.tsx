import { StyleSheet } from 'react-native';
import { PressSurface, type PressSurfaceProps } from './PressSurface';

/** What icons and words without a box of their own are pressed on: they fade while they are held down. */
export const QuietSurface = (props: PressSurfaceProps) => (
  <PressSurface hoverStyle={null} pressedStyle={styles.pressed} {...props} />
);

const styles = StyleSheet.create({ pressed: { opacity: 0.6 } });
