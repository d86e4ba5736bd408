import { StyleSheet } from 'react-native';
import { Icon, type SvgId } from '@/components/icons/Icon';
import { PressSurface, type PressSurfaceProps } from '@/components/surfaces/PressSurface';
import { AppTheme, colors, iconSize } from '@/components/theme';
import { isRTL } from '@/components/theme/direction';

/** The look of the composer's button. */
export const RoundButton = ({ icon, ...surface }: PressSurfaceProps & { icon: SvgId }) => (
  <PressSurface accessibilityLabel="send" {...surface} style={AppTheme.chatSendButton} pressedStyle={styles.pressed}>
    <Icon svgId={icon} size={iconSize('md')} tint={colors.white} containerStyle={isRTL && styles.mirrored} />
  </PressSurface>
);

const styles = StyleSheet.create({
  pressed: { backgroundColor: colors.highlightSecondary },
  mirrored: { transform: [{ scaleX: -1 }] },
});
