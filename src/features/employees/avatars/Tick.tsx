import { StyleSheet, View } from 'react-native';
import { AnimatedCheck } from '@/components/animations/AnimatedCheck';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { AppTheme, colors, iconSize } from '@/components/theme';

/** The mark of a chosen member. Only a pressed row plays it: "Select all" would start hundreds of animations. */
export const Tick = ({ animated }: { animated: boolean }) => (
  <View aria-hidden style={[AppTheme.alignCenter, styles.box]}>
    {animated ? (
      <AnimatedCheck size={iconSize('xl')} />
    ) : (
      <View style={[AppTheme.alignCenter, styles.disc]}>
        <Icon svgId={SvgIds.checkLine} size={iconSize('xs')} tint={colors.white} />
      </View>
    )}
  </View>
);

/** As large as the disc on which the animation ends. */
const DISC = 23;

const styles = StyleSheet.create({
  box: { width: iconSize('lg'), height: iconSize('lg') },
  disc: { width: DISC, height: DISC, borderRadius: DISC / 2, backgroundColor: colors.highlight },
});
