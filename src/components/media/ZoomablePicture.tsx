import { useMemo } from 'react';
import { Image, StyleSheet } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import type { Dimensions } from '@/domain/files/images';
import { useUpdatedRef } from '../hooks/hooks';
import { boundMove, boundZoom, CLOSE_DISTANCE } from './pictureZoom';

interface ZoomablePictureProps {
  uri: string;
  size: Dimensions;
  window: Dimensions;
  /** A tap or a swipe down. */
  onClose: () => void;
}

const still = { x: 0, y: 0 };

/** A picture in the middle of the window: two fingers zoom it, one moves it or swipes it away. */
export function ZoomablePicture({ uri, size, window, onClose }: ZoomablePictureProps) {
  const zoom = useSharedValue(1);
  const move = useSharedValue(still);
  const start = useSharedValue({ zoom: 1, ...still });
  const latest = useUpdatedRef(onClose);

  const gesture = useMemo(() => {
    const close = () => latest.current();
    const begin = () => {
      'worklet';
      start.set({ zoom: zoom.get(), ...move.get() });
    };
    const pinch = Gesture.Pinch()
      .onStart(begin)
      .onUpdate(({ scale }) => {
        const next = boundZoom(start.get().zoom * scale);
        zoom.set(next);
        const { x, y } = move.get();
        move.set({
          x: boundMove(x, size.width * next, window.width),
          y: boundMove(y, size.height * next, window.height),
        });
      });
    const pan = Gesture.Pan()
      .minDistance(10)
      .maxPointers(1)
      .onStart(begin)
      .onUpdate(({ translationX, translationY }) => {
        const scale = zoom.get();
        const { x, y } = start.get();
        move.set(
          scale === 1
            ? { x: 0, y: Math.max(0, translationY) }
            : {
                x: boundMove(x + translationX, size.width * scale, window.width),
                y: boundMove(y + translationY, size.height * scale, window.height),
              },
        );
      })
      .onEnd(({ translationY }) => {
        if (zoom.get() !== 1) return;
        if (translationY > CLOSE_DISTANCE) scheduleOnRN(close);
        else move.set(withTiming(still, { duration: 200 }));
      });
    const tap = Gesture.Tap().onEnd(() => scheduleOnRN(close));
    return Gesture.Race(Gesture.Simultaneous(pinch, pan), tap);
  }, [latest, move, size.height, size.width, start, window.height, window.width, zoom]);

  const place = useAnimatedStyle(() => {
    const { x, y } = move.get();
    return { transform: [{ translateX: x }, { translateY: y }, { scale: zoom.get() }] };
  });
  return (
    <GestureDetector gesture={gesture}>
      <Animated.View style={[StyleSheet.absoluteFill, styles.center]}>
        <Animated.View style={place}>
          <Image source={{ uri }} resizeMode="contain" style={size} />
        </Animated.View>
      </Animated.View>
    </GestureDetector>
  );
}

const styles = StyleSheet.create({ center: { alignItems: 'center', justifyContent: 'center' } });
