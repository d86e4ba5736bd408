import { createContext, type ReactNode, use } from 'react';
import { type ColorValue, Platform, type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useDialogTitleId } from './dialogTitle';
import { ModalCloseButton } from './IconButton';
import { Text } from './Text';
import { AppTheme, colors, getHeaderHeight, HORIZONTAL_PADDING, spacing } from './theme';

/** Set where a dialog draws its header above the content: it stands there instead of lying over what follows. */
export const HeaderSlot = createContext(false);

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
  const inSlot = use(HeaderSlot);
  const row = isSnapping && height === undefined ? styles.ownHeight : { height: height ?? getHeaderHeight() };
  const paddingTop = height === undefined && !isSnapping ? top : 0;
  return (
    <View style={[inSlot ? styles.standing : styles.lying, { paddingTop }, props.style]}>
      <View style={[AppTheme.row, styles.row, row, props.innerStyle]}>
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

const styles = StyleSheet.create({
  lying: { position: 'absolute', top: 0, start: 0, end: 0, zIndex: 1 },
  standing: Platform.select({
    web: { borderBottomWidth: 1, borderBottomColor: colors.borderLight },
    default: {},
  }),
  row: { gap: spacing('sm'), paddingHorizontal: HORIZONTAL_PADDING },
  ownHeight: { paddingVertical: spacing('lg') },
  title: { flex: 1, minWidth: 0 },
});
