import { type BottomSheetBackdropProps, BottomSheetModal } from '@gorhom/bottom-sheet';
import { type ComponentProps, memo, use, useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { Keyboard } from 'react-native';
import { Easing, useAnimatedReaction, useSharedValue } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { scheduleOnRN } from 'react-native-worklets';
import { useEndOfDoubleTap } from '../dialogs/doubleTaps';
import { useUpdatedRef } from '../hooks/hooks';
import { SavingContext } from '../inputs/savingContext';
import { SheetBackdrop } from './SheetBackdrop';
import type { SheetModalProps } from './sheetModalProps';
import { sheetClosing, sheetOpenFlag, sheetSnapPoints } from './sheetRules';
import { AppTheme, spacing } from '../theme';
import { useBackPress } from '../hooks/useBackPress';
import { useLayer } from '../hooks/layers';
import { useDimensions } from '../theme/useDimensions';
import { useSheetHandle } from './useSheetHandle';

/** A sheet that slides up from the bottom, over the sheets that are open already. */
export function SheetModal({
  visible,
  onRequestClose,
  onLeave,
  headerComponent,
  tapToDismiss = true,
  enablePanDownToClose = true,
  isSnapping = false,
  children,
  ...presenter
}: SheetModalProps) {
  const sheet = useRef<BottomSheetModal>(null);
  const insets = useSafeAreaInsets();
  const { height } = useDimensions();
  const snapPoints = useMemo(() => sheetSnapPoints(isSnapping, height, insets.top), [isSnapping, height, insets.top]);
  const { byDrag, byTap } = sheetClosing({ enablePanDownToClose, tapToDismiss, onRequestClose });
  const latest = useUpdatedRef({ visible, onRequestClose });

  const index = useSharedValue(-1);
  const open = useSharedValue(0);
  const handleClosed = useCallback(() => {
    dismissKeyboard();
    latest.current.onRequestClose?.();
  }, [latest]);
  useAnimatedReaction(
    () => index.get(),
    (current, previous) => {
      const flag = sheetOpenFlag(open.get(), current, previous);
      if (flag === open.get()) return;
      open.set(flag);
      if (flag === 0) scheduleOnRN(handleClosed);
    },
  );

  // With reduced motion it is gone before it counts as closed. Dismissed once more then, it would not open again.
  const isLeaving = useRef(false);
  // After every draw: an owner that leaves a closed sheet visible sees it again.
  useEffect(() => {
    const isOpen = open.get() === 1;
    if (visible) isLeaving.current = false;
    if (visible === isOpen || isLeaving.current) return;
    isLeaving.current = !visible;
    if (!visible) return sheet.current?.dismiss();
    dismissKeyboard();
    sheet.current?.present();
  });

  // Fixed for the sheet's life: one that starts without a way to close stays through every press.
  const [closesByBack] = useState(onRequestClose !== undefined);
  useBackPress(visible, () => {
    if (onLeave) onLeave();
    else if (closesByBack) sheet.current?.dismiss();
  });
  useLayer(visible, onLeave);
  useEndOfDoubleTap(visible);

  const backdrop = useCallback(
    (props: BottomSheetBackdropProps) => (
      <SheetBackdrop {...props} onPress={byTap ? () => sheet.current?.dismiss() : undefined} />
    ),
    [byTap],
  );

  const isSaving = use(SavingContext);
  return (
    <StillSheet
      visible={visible}
      // One accessible element would hide all that is in it.
      accessible={false}
      accessibilityLabel={null}
      accessibilityRole={null}
      stackBehavior="push"
      snapPoints={snapPoints}
      enableDynamicSizing={false}
      keyboardBehavior="extend"
      backdropComponent={backdrop}
      backgroundStyle={AppTheme.modalTop}
      handleComponent={useSheetHandle(headerComponent)}
      enablePanDownToClose={byDrag}
      enableHandlePanningGesture={enablePanDownToClose}
      enableContentPanningGesture={enablePanDownToClose}
      // Strips of pictures scroll sideways, and a finger that hardly moves presses.
      activeOffsetY={DRAG_START}
      failOffsetX={DRAG_START}
      animationConfigs={MOTION}
      topInset={presenter.enableDynamicSizing ? insets.top + spacing('xl') : 0}
      {...presenter}
      // What is shown in a sheet may have a name; the sheet's own must be unique.
      name={undefined}
      ref={sheet}
      animatedIndex={index}
      onChange={(...change) => {
        presenter.onChange?.(...change);
        // Closed by its owner before it had begun to rise.
        if (change[0] >= 0 && !latest.current.visible) sheet.current?.dismiss();
      }}
    >
      {/* The content is drawn at the host, where the contexts from here do not reach. */}
      <SavingContext value={isSaving}>{children}</SavingContext>
    </StillSheet>
  );
}

const DRAG_START: [number, number] = [-10, 10];

/** The spring of iPhones rests long after the sheet is gone, and no sheet opens again before. */
const MOTION = { duration: 250, easing: Easing.out(Easing.exp) };

/** Stays as it was while it goes out: a sheet that is drawn anew just as it is taken away is put back, and rises again. */
const StillSheet = memo(
  ({ visible: _visible, ...sheet }: ComponentProps<typeof BottomSheetModal<never>> & { visible: boolean }) => (
    <BottomSheetModal {...sheet} />
  ),
  (_, { visible }) => !visible,
);

function dismissKeyboard(): void {
  if (Keyboard.isVisible()) Keyboard.dismiss();
}
