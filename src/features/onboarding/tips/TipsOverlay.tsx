import { useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DialogView } from '@/components/dialogs/DialogView';
import { useBackPress } from '@/components/hooks/useBackPress';
import { MotionView } from '@/components/motion/MotionView';
import { useFade } from '@/components/motion/useFade';
import { isRTL } from '@/components/theme/direction';
import { useDimensions } from '@/components/theme/useDimensions';
import { Z_INDEX } from '@/domain/constants';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { completeTip, disableTips } from '../tipActions';
import { cardPlace, fromStart } from './cardPlace';
import { TipCard } from './TipCard';
import { getTipData } from './tipData';
import type { TipRequest } from './tipsContext';

const FADE = { fadeIn: 800, fadeOut: 800 };

/** Dims the window around a control and explains it, for as long as its tip is the active one. */
export function TipsOverlay({ tipGroup, tip, color = 'rgba(0,0,0,0.3)', ...request }: TipRequest) {
  const dispatch = useAppDispatch();
  const visible = useAppSelector(({ tips }) => !tips.disabled && tips.activeTip?.tip === tip);
  const { drawn, fadeStyle } = useFade(visible, FADE);
  const { width, height } = useDimensions();
  const window = { width, height };
  const complete = () => dispatch(completeTip(tipGroup, tip));
  useBackPress(visible, complete);

  // In a sheet the host scrolls with the content, while holes are places in the window.
  const host = useRef<View>(null);
  const [origin, setOrigin] = useState({ x: 0, y: 0, ...window });
  useLayoutEffect(
    () => host.current?.measureInWindow((x, y, width, height) => setOrigin({ x, y, width, height })),
    [request.hole, drawn],
  );

  const data = getTipData()[tipGroup][tip];
  if (!drawn || !data) return null;
  const hole = fromStart(request.hole, window, isRTL);
  const frame = request.frame && fromStart(request.frame, window, isRTL);
  const band = { top: hole.y, height: hole.height };
  const aroundHole = [
    { top: 0, start: 0, width, height: Math.max(0, hole.y) },
    { top: hole.y + hole.height, bottom: 0, start: 0, width },
    { ...band, start: 0, width: Math.max(0, hole.x) },
    { ...band, start: hole.x + hole.width, end: 0 },
  ];
  return (
    <View ref={host} collapsable={false} pointerEvents="box-none" style={[StyleSheet.absoluteFill, styles.host]}>
      <MotionView
        pointerEvents="box-none"
        style={[styles.placed, window, { top: -origin.y, start: -fromStart(origin, window, isRTL).x }, fadeStyle]}
      >
        <View
          pointerEvents="none"
          style={[
            styles.placed,
            band,
            { start: hole.x, width: hole.width, borderRadius: hole.borderRadius },
            { boxShadow: `0 0 0 ${width + height}px ${color}` },
          ]}
        />
        {visible &&
          aroundHole.map((part, index) => (
            <View key={index} collapsable={false} onStartShouldSetResponder={takeTouch} style={[styles.placed, part]} />
          ))}
        <DialogView
          active={visible}
          onRequestClose={complete}
          onLeave={complete}
          style={[styles.placed, cardPlace(hole, window, frame)]}
        >
          <TipCard {...data} active={visible} onComplete={complete} onDisable={() => dispatch(disableTips())} />
        </DialogView>
      </MotionView>
    </View>
  );
}

const takeTouch = () => true;

const styles = StyleSheet.create({
  host: { zIndex: Z_INDEX.modal, overflow: 'hidden' },
  placed: { position: 'absolute' },
});
