import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { type Lookup, t as translate } from '@/i18n';
import { ButtonSmall } from '../buttons/ButtonSmall';
import { SvgIds } from '../icons/Icon';
import { PressSurface, type PressSurfaceProps } from '../surfaces/PressSurface';
import { Text } from '../text/Text';
import { AppTheme, colors, fontWeightStyle, spacing } from '../theme';
import { useKeyPress } from '../hosts/useKeyPress';

interface ConfirmCancelProps {
  onCancel?: () => void;
  cancelTitle?: string;
  onConfirm?: () => void;
  confirmTitle?: string;
  confirmDisabled?: boolean;
  loading?: boolean;
  t?: Lookup;
  style?: StyleProp<ViewStyle>;
}

/** The text buttons at the foot of a dialog. In the browser Enter confirms whenever the button could. */
export function ConfirmCancelButtons(props: ConfirmCancelProps) {
  const { onCancel, onConfirm, confirmDisabled = false, loading = false, t = translate, style } = props;
  useKeyPress('Enter', () => {
    if (!confirmDisabled && !loading) onConfirm?.();
  });
  return (
    <View style={[AppTheme.row, styles.end, style]}>
      {onCancel && (
        <ButtonSmall
          lightStyle
          label={props.cancelTitle ?? t('common:cancel')}
          onPress={onCancel}
          labelStyle={styles.cancel}
          style={[styles.textButton, onConfirm && styles.gap]}
        />
      )}
      {onConfirm && (
        <ButtonSmall
          lightStyle
          label={props.confirmTitle ?? t('common:confirm')}
          onPress={onConfirm}
          disabled={confirmDisabled}
          loading={loading}
          labelStyle={styles.confirm}
          style={styles.textButton}
        />
      )}
    </View>
  );
}

interface DeleteButtonProps {
  onPress?: () => void;
  loading?: boolean;
  title?: string;
  t?: Lookup;
  style?: StyleProp<ViewStyle>;
}

export function DeleteButton({ onPress, loading, title, t = translate, style }: DeleteButtonProps) {
  return (
    <View style={[AppTheme.flexEnd, style]}>
      <ButtonSmall
        lightStyle
        label={title ?? t('common:delete')}
        labelStyle={styles.delete}
        svgId={SvgIds.trash}
        iconColor={colors.red}
        spinnerColor={colors.red}
        loading={loading}
        onPress={onPress}
        style={styles.bare}
      />
    </View>
  );
}

interface SheetButtonProps extends Omit<PressSurfaceProps, 'children' | 'busy'> {
  title: string;
}

/** The footer of a picker sheet, across its whole width. */
export function BottomSheetConfirmButton({ title, style, ...surface }: SheetButtonProps) {
  return (
    <PressSurface
      hoverStyle={styles.footerHover}
      pressedStyle={styles.footerPressed}
      {...surface}
      style={[AppTheme.borderLightTop, styles.footer, style]}
    >
      <Text style={[AppTheme.textLarge, styles.footerTitle]}>{title}</Text>
    </PressSurface>
  );
}

const styles = StyleSheet.create({
  end: { justifyContent: 'flex-end' },
  textButton: { backgroundColor: colors.white, borderWidth: 0, paddingHorizontal: 0 },
  gap: { marginEnd: 30 },
  cancel: { ...AppTheme.textMedium, ...fontWeightStyle('medium'), color: colors.empty },
  confirm: { ...AppTheme.subtitleMedium, color: colors.highlight },
  delete: { color: colors.red },
  bare: { backgroundColor: 'transparent' },
  footer: {
    minHeight: 52,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: spacing('lg'),
    paddingVertical: spacing('md'),
    backgroundColor: colors.white,
  },
  footerHover: { backgroundColor: colors.bg },
  footerPressed: { opacity: 0.95, backgroundColor: colors.highlightFaded },
  footerTitle: { color: colors.highlight, textAlign: 'center' },
});
