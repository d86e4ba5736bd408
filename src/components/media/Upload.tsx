import { Keyboard, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import type { Lookup } from '@/i18n';
import { useModalState } from '../hooks/hooks';
import { SvgIcon, SvgIds, type SvgId } from '../icons/Icon';
import type { OnMediaPicked } from './mediaOptions';
import { MediaUploadOptionsModal } from './MediaUploadOptionsModal';
import { QuietSurface } from '../surfaces/QuietSurface';
import { Text } from '../text/Text';
import { AppTheme, colors, spacing } from '../theme';

interface UploadProps {
  onImagePicked?: OnMediaPicked;
  /** Gets the reading of what was chosen, which ends when `onImagePicked` has it. */
  onReading?: (reading: Promise<void>) => void;
  t: Lookup;
  icon?: SvgId;
  iconSize?: number;
  hideText?: boolean;
  /** There is a picture already. */
  activeImage?: unknown;
  disableVideo?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** A small control that attaches photos and videos. */
export function Upload(props: UploadProps) {
  const { onImagePicked, t, icon = SvgIds.attach, iconSize = 22, hideText = false, activeImage, disableVideo } = props;
  const [visible, toggle] = useModalState();
  const label = activeImage ? 'Change' : 'Attach';
  const open = () => {
    Keyboard.dismiss();
    toggle(true)();
  };
  return (
    <>
      <QuietSurface slop="small" accessibilityLabel={label} onPress={open} style={[styles.row, props.style]}>
        <SvgIcon id={icon} size={iconSize} tint={colors.highlight} />
        {!hideText && <Text style={[AppTheme.textLarge, styles.label]}>{label}</Text>}
      </QuietSurface>
      <MediaUploadOptionsModal
        visible={visible}
        onRequestClose={toggle(false)}
        onMediaPicked={onImagePicked}
        onReading={props.onReading}
        disableVideo={disableVideo}
        t={t}
      />
    </>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-start' },
  label: { marginStart: spacing('sm'), color: colors.empty },
});
