import { createBottomSheetScrollableComponent, SCROLLABLE_TYPE } from '@gorhom/bottom-sheet';
import { type ComponentProps, forwardRef, useEffect } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { KeyboardAwareScrollView } from 'react-native-keyboard-controller';
import Animated from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { FullBottomSheetModalProps } from './fullBottomSheetModalProps';
import { scrollDefaults } from '../scrolling/ScrollView';
import { SheetModal } from './SheetModal';
import { AppTheme } from '../theme';
import { coverStatusBar } from '../theme/statusBar';
import { TipsHost } from '../hosts/TipsHost';

type ScrollerProps = Omit<ComponentProps<typeof Animated.ScrollView>, 'ref'>;
type SharedScrollerProps = ScrollerProps & { keyboardProps?: ScrollerProps['animatedProps'] };

/** Shares drags with its sheet, which puts its gesture around this very view: around any other, it would take all of them. */
const SharedScrollView = createBottomSheetScrollableComponent<Animated.ScrollView, SharedScrollerProps>(
  SCROLLABLE_TYPE.SCROLLVIEW,
  ({ animatedProps, keyboardProps, ...props }: SharedScrollerProps) => (
    <Animated.ScrollView {...props} animatedProps={[animatedProps ?? [], keyboardProps ?? []]} />
  ),
);

const SheetScroller = forwardRef<Animated.ScrollView, ScrollerProps>(({ animatedProps, ...props }, ref) => (
  <SharedScrollView {...props} ref={ref} keyboardProps={animatedProps} />
));

/** What a focused field keeps between itself and the keyboard. */
const KEYBOARD_GAP = 100;

/** A sheet of full height that scrolls and keeps the focused field above the keyboard. */
export function FullBottomSheetModal({
  modalProps,
  scrollViewProps,
  keyboardScrollProps,
  keyboardScrollViewEnabled = true,
  disableStatusBarChange = false,
  disableStatusOverlay = false,
  children,
  ...sheet
}: FullBottomSheetModalProps) {
  const { visible, isSnapping = false } = sheet;
  // A sheet that cannot be dragged needs no scroll view that hands drags over.
  const canBeDragged = modalProps?.enablePanDownToClose !== false;
  const coversStatusBar = visible && !disableStatusBarChange && !isSnapping;
  useEffect(() => (coversStatusBar ? coverStatusBar() : undefined), [coversStatusBar]);
  const reachesStatusBar = !isSnapping && !modalProps?.enableDynamicSizing;
  return (
    <SheetModal {...modalProps} {...sheet}>
      <KeyboardAwareScrollView
        {...scrollDefaults}
        {...(canBeDragged && { ScrollViewComponent: SheetScroller })}
        keyboardDismissMode="on-drag"
        bottomOffset={KEYBOARD_GAP}
        enabled={keyboardScrollViewEnabled}
        style={AppTheme.flex}
        contentContainerStyle={AppTheme.flexGrow}
        {...scrollViewProps}
        {...keyboardScrollProps}
      >
        <TipsHost>{children}</TipsHost>
      </KeyboardAwareScrollView>
      {Platform.OS === 'ios' && reachesStatusBar && !disableStatusBarChange && !disableStatusOverlay && <StatusVeil />}
    </SheetModal>
  );
}

/** Content that is scrolled up passes under it. */
const StatusVeil = () => <View pointerEvents="none" style={[styles.veil, { height: useSafeAreaInsets().top }]} />;

const styles = StyleSheet.create({
  veil: { position: 'absolute', top: 0, start: 0, end: 0, backgroundColor: 'rgba(255, 255, 255, 0.9)' },
});
