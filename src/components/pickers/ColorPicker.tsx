import type { Ref } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { t } from '@/i18n';
import { AppCenterModal } from '../dialogs/AppCenterModal';
import { ChoiceSurface } from '../surfaces/ChoiceSurface';
import { Icon, SvgIds } from '../icons/Icon';
import { AppTheme, avatarColors, colors, iconSize, spacing } from '../theme';
import { useDimensions } from '../theme/useDimensions';
import { type ModalHandle, useModalRef } from '../dialogs/useModalRef';

interface ColorPickerProps {
  employeeColor?: string;
  onColorChange: (color: string) => void;
}

const half = avatarColors.length / 2;
const rows = [avatarColors.slice(0, half), avatarColors.slice(half)];

export function ColorPicker({ employeeColor, onColorChange }: ColorPickerProps) {
  const { webLayout } = useDimensions();
  const size = webLayout ? 50 : 40;
  return (
    <View role="radiogroup" aria-label={t('common:color')}>
      {rows.map((row, rowIndex) => (
        <View key={rowIndex} style={[AppTheme.rowBetween, styles.row]}>
          {row.map((color, index) => (
            <ChoiceSurface
              key={color}
              role="radio"
              aria-checked={color === employeeColor}
              accessibilityLabel={`${t('common:color')} ${rowIndex * half + index + 1}`}
              onPress={() => onColorChange(color)}
              pressedStyle={styles.pressed}
              style={[AppTheme.alignCenter, styles.swatch, { width: size, height: size, backgroundColor: color }]}
            >
              {color === employeeColor && (
                <Icon svgId={SvgIds.checkLine} size={Math.min(iconSize('md'), size - 15)} tint={colors.white} />
              )}
            </ChoiceSurface>
          ))}
        </View>
      ))}
    </View>
  );
}

/** Its owner closes it when a colour was chosen. */
export function ColorPickerModal({ ref, ...picker }: ColorPickerProps & { ref?: Ref<ModalHandle> }) {
  const { visible, close } = useModalRef(ref);
  return (
    <AppCenterModal visible={visible} label={t('common:color')} onRequestClose={close} tapToDismiss>
      <View style={styles.modal}>
        <ColorPicker {...picker} />
      </View>
    </AppCenterModal>
  );
}

const styles = StyleSheet.create({
  row: { marginVertical: Platform.OS === 'web' ? 10 : 5 },
  swatch: { borderRadius: 100 },
  pressed: { opacity: 0.7 },
  modal: { padding: spacing('lg') },
});
