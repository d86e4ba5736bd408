/*
 * Draws a small pill with both store logos that opens the download dialog. The dialog's state and
 * its view live in this component, so the pill has to stay mounted for as long as the dialog is
 * open. A caller that uses `onPress` to put the drawer away must hide it without unmounting it.
 */
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { useSheet } from '@/components/hooks/useSheet';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { PressSurface } from '@/components/surfaces/PressSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, iconSize, spacing } from '@/components/theme';
import { AppDownloadModal } from './AppDownloadModal';

/** The drawer's pill. `onPress` is called after its dialog was opened. */
export function DownloadAppButton({ style, onPress }: { style?: StyleProp<ViewStyle>; onPress?: () => void }) {
  const dialog = useSheet();
  const press = () => {
    dialog.open();
    onPress?.();
  };
  return (
    <>
      <PressSurface slop="small" onPress={press} style={[AppTheme.row, styles.pill, style]}>
        <Icon svgId={SvgIds.iosLogoFilled} size={iconSize('xs')} tint={colors.grey} />
        <Icon svgId={SvgIds.androidLogoFilled} size={iconSize('xs')} tint={colors.grey} />
        <Text style={AppTheme.textSmallMeta}>Download Mobile App</Text>
      </PressSurface>
      <AppDownloadModal {...dialog.modal} />
    </>
  );
}

/**
 * A radius of 30 gives fully round ends up to a height of 60.
 */
const styles = StyleSheet.create({
  pill: {
    alignSelf: 'center',
    gap: spacing('sm'),
    paddingHorizontal: spacing('lg'),
    paddingVertical: spacing('sm'),
    borderRadius: 30,
    backgroundColor: colors.lightGrey,
  },
});
