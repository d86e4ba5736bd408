import { type Ref, useEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { Z_INDEX } from '@/domain/constants';
import { t } from '@/i18n';
import type { AlertButton, AlertOptions } from './alert';
import { AppCenterModal } from './AppCenterModal';
import { useDialogTitleId } from './dialogTitle';
import { Icon, type SvgId } from '../icons/Icon';
import { PressSurface } from '../surfaces/PressSurface';
import { Spinner } from '../feedback/Spinner';
import { surface } from '../theme/surface';
import { Text } from '../text/Text';
import { AppTheme, colors, fontWeightStyle, spacing } from '../theme';

interface AppAlertProps extends AlertOptions {
  visible: boolean;
  onRequestClose?: () => void;
  title?: string;
  message?: string;
  /** From top to bottom; one that says OK unless given. */
  buttons?: AlertButton[];
}

/** A message that waits for an answer. */
export function AppAlert({ visible, onRequestClose, tapToDismiss, ...content }: AppAlertProps) {
  /** Whoever leaves by Back or the Escape key has cancelled. */
  const dismiss = () => {
    content.buttons?.find(({ style }) => style === 'cancel')?.onPress?.();
    onRequestClose?.();
  };
  return (
    <AppCenterModal
      visible={visible}
      role="alertdialog"
      onRequestClose={onRequestClose && dismiss}
      tapToDismiss={tapToDismiss}
      modalStyle={styles.window}
      containerStyle={styles.box}
    >
      <Content {...content} visible={visible} onRequestClose={onRequestClose} />
    </AppCenterModal>
  );
}

function Content(props: AppAlertProps) {
  const { visible, onRequestClose, title, message, titleIcon, customContentRenderer, renderAfterHeader } = props;
  const buttons = props.buttons ?? [{ text: t('common:ok') }];
  const titleId = useDialogTitleId();

  // The keyboard starts on the button that changes nothing.
  const harmless = buttons.findLast(({ style }) => style === 'cancel') ?? buttons.at(-1);
  const start = useRef<View>(null);
  useEffect(() => {
    if (visible) start.current?.focus();
  }, [visible, props.buttons]);

  return (
    <>
      {customContentRenderer ? (
        customContentRenderer()
      ) : (
        <View style={styles.text}>
          <View style={[AppTheme.row, styles.title]}>
            <Text id={titleId} role="heading" style={[AppTheme.titleLarge, AppTheme.centerText, styles.shrinks]}>
              {title}
            </Text>
            {titleIcon && <Icon svgId={titleIcon} size={ICON_SIZE} tint={colors.highlight} />}
          </View>
          {!!message && <Text style={AppTheme.centerText}>{message}</Text>}
        </View>
      )}
      {renderAfterHeader?.()}
      {buttons.map((button, index) => (
        <AppAlertButton
          key={index}
          ref={button === harmless ? start : undefined}
          text={button.text}
          cancel={button.cancel || button.style === 'destructive'}
          isLast={index === buttons.length - 1}
          onPress={() => {
            button.onPress?.();
            onRequestClose?.();
          }}
        />
      ))}
    </>
  );
}

interface AppAlertButtonProps {
  text: string;
  onPress?: () => void;
  /** Red. */
  cancel?: boolean;
  isLast: boolean;
  loading?: boolean;
  success?: boolean;
  successIcon?: SvgId;
  ref?: Ref<View>;
}

function AppAlertButton({ text, onPress, cancel, isLast, loading, success, successIcon, ref }: AppAlertButtonProps) {
  const color = cancel ? colors.red : colors.highlight;
  return (
    <PressSurface
      {...surface({ focus: 'inside' })}
      ref={ref}
      onPress={onPress}
      hoverStyle={styles.buttonHover}
      pressedStyle={styles.buttonPressed}
      style={[AppTheme.borderLightTop, styles.button, isLast && styles.lastButton]}
    >
      <Text style={[styles.label, { color }]}>{text}</Text>
      {loading && <Spinner color={color} style={styles.end} />}
      {!loading && success && successIcon && (
        <Icon svgId={successIcon} size={ICON_SIZE} tint={color} containerStyle={styles.end} />
      )}
    </PressSurface>
  );
}

const ICON_SIZE = 25;
const RADIUS = AppTheme.innerModal.borderRadius;

const styles = StyleSheet.create({
  window: { zIndex: Z_INDEX.alert },
  box: { maxWidth: 340 },
  text: { gap: spacing('xs'), padding: spacing('xl') },
  title: { justifyContent: 'center', gap: spacing('sm') },
  shrinks: { flexShrink: 1 },
  button: {
    minHeight: 50,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: spacing('xxl'),
    paddingVertical: spacing('sm'),
  },
  // For the focus ring, which the box would cut at its corners.
  lastButton: { borderBottomStartRadius: RADIUS, borderBottomEndRadius: RADIUS },
  buttonHover: { backgroundColor: colors.bg },
  buttonPressed: { opacity: 0.6, backgroundColor: colors.highlightFaded },
  label: { ...AppTheme.textMedium, ...fontWeightStyle('medium'), textAlign: 'center' },
  end: { position: 'absolute', end: spacing('lg') },
});
