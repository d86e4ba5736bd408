import { StyleSheet } from 'react-native';
import { ChoiceSurface } from './ChoiceSurface';
import type { PressSurfaceProps } from './PressSurface';
import { surface } from '../theme/surface';
import { colors } from '../theme';

/** What a row that fills its list is pressed on. */
export const RowSurface = (props: PressSurfaceProps) => (
  <ChoiceSurface
    {...surface({ focus: 'inside' })}
    hoverStyle={styles.hovered}
    pressedStyle={styles.pressed}
    {...props}
  />
);

const styles = StyleSheet.create({
  hovered: { backgroundColor: colors.bg },
  pressed: { backgroundColor: colors.highlightFaded },
});
