import { createContext, type ReactNode, use } from 'react';
import { type ColorValue, type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useDialogTitleId } from './dialogTitle';
import { ModalCloseButton } from '../buttons/IconButton';
import { Text } from '../text/Text';
import { AppTheme, colors, getHeaderHeight, HORIZONTAL_PADDING, spacing } from '../theme';

/** Set where a dialog draws its header above the content: it stands there instead of lying over what follows. */
export const HeaderSlot = createContext<'modal' | 'sheet' | undefined>(undefined);

interface ModalTitleHeaderProps {
  title?: string;
  /** Draws in place of the title. */
  renderTitle?: () => ReactNode;
  color?: ColorValue;
  titleStyle?: StyleProp<TextStyle>;
  /** Stands between the title and the close button. */
  HeaderRight?: ReactNode;
  onRequestClose?: () => void;
  height?: number;
  /** Set in a sheet that snaps: it never reaches the status bar. */
  isSnapping?: boolean;
  style?: StyleProp<ViewStyle>;
  innerStyle?: StyleProp<ViewStyle>;
}

/** The title bar of sheets and modals. */
export function ModalTitleHeader(props: ModalTitleHeaderProps) {
  const { title, renderTitle, color = colors.text, HeaderRight, onRequestClose, height, isSnapping = false } = props;
  const { top } = useSafeAreaInsets();
  const titleId = useDialogTitleId();
  const slot = use(HeaderSlot);
  const inModal = slot === 'modal';
  const hasOwnHeight = isSnapping && height === undefined;
  const underStatusBar = height === undefined && !isSnapping && !inModal;
  return (
    <View
      style={[
        !slot && styles.lying,
        inModal && AppTheme.borderLightBottom,
        underStatusBar && { paddingTop: top },
        props.style,
      ]}
    >
      <View
        style={[
          AppTheme.row,
          styles.row,
          hasOwnHeight ? styles.ownHeight : { height: height ?? (inModal ? MODAL_HEIGHT : getHeaderHeight()) },
          props.innerStyle,
        ]}
      >
        {renderTitle ? (
          <View id={titleId} style={styles.title}>
            {renderTitle()}
          </View>
        ) : (
          <Text
            id={titleId}
            role="heading"
            numberOfLines={1}
            style={[AppTheme.titleLarge, styles.title, { color }, props.titleStyle]}
          >
            {title}
          </Text>
        )}
        {HeaderRight}
        {onRequestClose && <ModalCloseButton onPress={onRequestClose} />}
      </View>
    </View>
  );
}

const MODAL_HEIGHT = 56;

const styles = StyleSheet.create({
  lying: { position: 'absolute', top: 0, start: 0, end: 0, zIndex: 1 },
  row: { gap: spacing('sm'), paddingHorizontal: HORIZONTAL_PADDING },
  ownHeight: { paddingVertical: spacing('lg') },
  title: { flex: 1, minWidth: 0 },
});
