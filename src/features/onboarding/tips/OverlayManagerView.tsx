import { type ReactNode, use, useEffect, useRef, useState } from 'react';
import { type LayoutRectangle, type StyleProp, View, type ViewStyle } from 'react-native';
import { useUpdatedRef } from '@/components/hooks/hooks';
import { useIsCovered } from '@/components/hosts/ModalLayer';
import { TipFrameContext } from '@/components/hosts/TipsHost';
import { isRTL } from '@/components/theme/direction';
import { useDimensions } from '@/components/theme/useDimensions';
import { useAppSelector } from '@/store/hooks';
import { canTipShow, isTipCompleted } from '@/store/selectors';
import type { TipId } from '@/store/tips';
import { holeAround, type HoleShape, isOnScreen } from './tipHole';
import { TutorialOverlayContext } from './tipsContext';

interface OverlayManagerViewProps extends TipId, HoleShape {
  /** Of the dimming. */
  color?: string;
  /** The tip does not show here. */
  disabled?: boolean;
  /** False keeps the tip back. */
  waitForCondition?: boolean;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** Sheets and screens have come to rest by then. */
const SETTLE_MS = 600;
const REQUEST_MS = 100;

/** Goes around a control that carries a tip. It stays when the tip is done, so that the control keeps its state. */
export function OverlayManagerView(props: OverlayManagerViewProps) {
  const { tipGroup, tip, color, disabled, waitForCondition, style, children, ...shape } = props;
  const { setTutorialOverlay } = use(TutorialOverlayContext);
  const dialog = use(TipFrameContext);
  const window = useDimensions();
  const isPending = useAppSelector((state) => !state.tips.disabled && !isTipCompleted(state, tipGroup, tip));
  const isNext = useAppSelector((state) => canTipShow(state, tipGroup, tip));
  const isActive = useAppSelector((state) => state.tips.activeTip?.tip === tip);
  // Under another dialog a tip would take the keyboard unseen. Its own card is no such dialog.
  const isHidden = useIsCovered() && !isActive;
  const isWatched = isPending && !disabled && waitForCondition !== false;

  const [layouts, setLayouts] = useState(0);
  const [isSettled, setSettled] = useState(false);
  useEffect(() => {
    if (!isWatched) return;
    const timer = setTimeout(() => setSettled(true), SETTLE_MS);
    return () => {
      clearTimeout(timer);
      setSettled(false);
    };
  }, [isWatched, layouts, window.width, window.height]);

  // Measured when its turn comes: the user may have scrolled since the layout.
  const view = useRef<View>(null);
  const request = useUpdatedRef(() =>
    view.current?.measureInWindow((x, y, width, height) => {
      const hole = holeAround({ x, y, width, height }, shape, isRTL);
      // What lies on a hidden screen has no size.
      if (width === 0 || !isOnScreen(hole, window)) return;
      const show = (frame?: LayoutRectangle) => setTutorialOverlay({ hole, frame, tipGroup, tip, color });
      if (!dialog?.current) return show();
      dialog.current.measureInWindow((left, top, wide, high) => show({ x: left, y: top, width: wide, height: high }));
    }),
  );
  useEffect(() => {
    if (!isSettled || !isNext || isHidden) return;
    const timer = setTimeout(() => request.current(), REQUEST_MS);
    return () => clearTimeout(timer);
  }, [isSettled, isNext, isHidden, request]);

  return (
    <View
      ref={view}
      collapsable={false}
      pointerEvents="box-none"
      onLayout={() => isWatched && setLayouts((count) => count + 1)}
      style={style}
    >
      {children}
    </View>
  );
}
