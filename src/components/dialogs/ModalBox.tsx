import { type ReactNode, useRef } from 'react';
import { Platform, type ScrollViewProps, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AppKeyboardAwareView } from '../keyboard/AppKeyboardAwareView';
import { useContentWidth } from './CenterModalContext';
import { HeaderSlot } from './ModalTitleHeader';
import { TipFrameContext } from '../hosts/TipsHost';
import { ScrollView } from '../scrolling/ScrollView';
import { AppTheme, spacing } from '../theme';
import { useDimensions } from '../theme/useDimensions';

export interface ModalBoxProps {
  headerComponent?: () => ReactNode;
  children?: ReactNode;
  /** The box may grow as high as its content. */
  fullHeight?: boolean;
  /** Takes the widest width instead of asking for one. */
  disableWidthContext?: boolean;
  keyboardAware?: boolean;
  containerStyle?: StyleProp<ViewStyle>;
  /** The style of the column that holds the header and the body. */
  innerStyle?: StyleProp<ViewStyle>;
  scrollProps?: ScrollViewProps;
}

interface Props extends ModalBoxProps {
  /** Stays clear of the screen's insets. */
  insideSafeArea?: boolean;
}

/** The white box of a centre modal: a fixed header over a body that scrolls when it must. */
export function ModalBox(props: Props) {
  const { headerComponent, fullHeight, keyboardAware, insideSafeArea, containerStyle, innerStyle, scrollProps } = props;
  const { height } = useDimensions();
  const insets = useSafeAreaInsets();
  const maxWidth = useContentWidth(props.disableWidthContext ?? false);
  const column = useRef<View>(null);
  const maxHeight = fullHeight ? undefined : height * MAX_HEIGHT_SHARE;
  return (
    <AppKeyboardAwareView
      // Windows do not shrink for the keyboard, on Android neither.
      enabled={Platform.OS === 'ios' || (keyboardAware ?? true)}
      scrollOffset={-spacing('lg')}
      style={[
        AppTheme.innerModal,
        styles.box,
        { maxWidth, maxHeight },
        insideSafeArea && { marginTop: insets.top + spacing('lg'), marginBottom: insets.bottom + spacing('lg') },
        containerStyle,
      ]}
    >
      <View ref={column} collapsable={false} style={[styles.column, { maxHeight }, innerStyle]}>
        <TipFrameContext value={column}>
          {headerComponent && <HeaderSlot value="modal">{headerComponent()}</HeaderSlot>}
          <ScrollView bounces={false} style={styles.body} {...scrollProps}>
            {props.children}
          </ScrollView>
        </TipFrameContext>
      </View>
    </AppKeyboardAwareView>
  );
}

const MAX_HEIGHT_SHARE = 0.9;

const styles = StyleSheet.create({
  box: { width: '100%', flexShrink: 1 },
  column: { flexShrink: 1 },
  body: { flexGrow: 0, flexShrink: 1 },
});
