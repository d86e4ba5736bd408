import { useEffect, useRef } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { IconButton, type IconButtonProps } from '@/components/buttons/IconButton';
import { SvgIds } from '@/components/icons/Icon';
import { AppTheme, colors, getHeaderHeight, iconSize, spacing } from '@/components/theme';
import { isRTL } from '@/components/theme/direction';
import { t } from '@/i18n';
import { TipGroups, Tips } from '@/store/tips';
import { OverlayManagerView } from '../tips/OverlayManagerView';

interface VideoHeaderProps {
  uri?: string;
  onRequestClose: () => void;
  onMinimizePressed: () => void;
}

const DEFAULT_HEADER_BUTTON_SIZE = 35;

/** The buttons over a video that fills the window. */
export function VideoHeader({ uri, onRequestClose, onMinimizePressed }: VideoHeaderProps) {
  const { top } = useSafeAreaInsets();
  const back = useRef<View>(null);
  // What had the keyboard's focus now lies under the video.
  useEffect(() => {
    if (Platform.OS === 'web') back.current?.focus();
  }, []);
  return (
    <View pointerEvents="box-none" style={[AppTheme.rowBetween, styles.row, { marginTop: top }]}>
      <HeaderButton
        ref={back}
        icon={isRTL ? SvgIds.arrowRight : SvgIds.arrowLeft}
        accessibilityLabel={t('common:back')}
        onPress={onRequestClose}
      />
      <OverlayManagerView
        tipGroup={TipGroups.VIDEO}
        tip={Tips.VIDEO_MINIMIZE}
        borderRadius={DEFAULT_HEADER_BUTTON_SIZE / 2}
        color="rgba(255, 255, 255, 0.3)"
        waitForCondition={Boolean(uri)}
      >
        <HeaderButton
          icon={SvgIds.pip}
          accessibilityLabel={t('tips:video_miminize_title')}
          onPress={onMinimizePressed}
        />
      </OverlayManagerView>
    </View>
  );
}

const HeaderButton = (props: IconButtonProps) => <IconButton size={iconSize('md')} {...props} style={styles.button} />;

const styles = StyleSheet.create({
  row: { height: getHeaderHeight(), paddingHorizontal: spacing('md') },
  // Solid: in a wide window the buttons lie on the picture, which may be white.
  button: { width: DEFAULT_HEADER_BUTTON_SIZE, height: DEFAULT_HEADER_BUTTON_SIZE, backgroundColor: colors.darkGrey },
});
