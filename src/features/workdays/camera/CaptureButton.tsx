import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { AppTheme, colors } from '@/components/theme';
import { t } from '@/i18n';

interface CaptureButtonProps {
  onPress: () => void;
  hasCapturedImages: boolean;
  children?: ReactNode;
}

export const CaptureButton = ({ onPress, hasCapturedImages, children }: CaptureButtonProps) => (
  <QuietSurface
    accessibilityLabel={t(hasCapturedImages ? 'common:confirm' : 'common:take_photo')}
    onPress={onPress}
    style={styles.ring}
  >
    <View style={[styles.disc, hasCapturedImages && styles.captured]}>{children}</View>
  </QuietSurface>
);

const styles = StyleSheet.create({
  ring: { ...AppTheme.cameraTopButton, width: 80, height: 80, borderWidth: 4, borderColor: colors.white },
  disc: { ...AppTheme.alignCenter, width: 60, height: 60, borderRadius: 30, backgroundColor: colors.white },
  captured: { backgroundColor: colors.highlight },
});
