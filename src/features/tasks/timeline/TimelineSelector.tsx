/*
 * Turns touches and key steps into two places on a shift, counted in minutes, and reports them as
 * times. During a drag the shared `handles` change on the UI thread and move the cursors directly,
 * while `shown` mirrors them in React state for labels and bubbles. On release the places are
 * settled onto free time, and only then do the callbacks run. Chosen times that come in through
 * the props take the same path through `place`, but are not reported back.
 */
import { memo, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { type SharedValue, useDerivedValue, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { useLayoutSize, useOnChange } from '@/components/hooks/hooks';
import { BORDER_RADIUS, colors, spacing } from '@/components/theme';
import { MINUTE_MS, type OffsetTime, parseTime, wallClock } from '@/domain/dates/dates';
import { momentOfSpan } from '@/domain/dates/timeSpans';
import { getMomentTime } from '@/domain/workDays/clockTime';
import { leftToRight } from '../lists/leftToRight';
import { HandleSlider } from './HandleSlider';
import { Ticks } from './Ticks';
import { TimeBubble } from './TimeBubble';
import {
  dragHandles,
  findFree,
  type Handle,
  type Handles,
  makeScale,
  NO_HANDLES,
  type Places,
  settleHandles,
  stepHandle,
  type Stretch,
  UNPLACED,
} from './timeline';
import { BlockedRanges, LINE_WIDTH, SelectedRanges, TimeCursor, TRACK_HEIGHT } from './trackParts';

/**
 * The bounds are time texts; `useShift` converts them to minutes.
 */
export interface TimelineRange {
  start: string;
  end: string;
  type: Stretch['type'];
  color?: string;
}

interface TimelineSelectorProps {
  /** The shift. */
  start: string;
  end: string;
  /** "" while not chosen. A change moves the handle. */
  selectedStart?: string;
  selectedEnd?: string;
  color?: string;
  remainingRanges: readonly TimelineRange[];
  blockedRanges: readonly TimelineRange[];
  /** Called when a handle has come to rest, not while it is dragged. */
  onChangeStart?: (time: OffsetTime) => void;
  onChangeEnd?: (time: OffsetTime) => void;
  editable?: boolean;
}

const HANDLES = ['start', 'end'] as const;

/** Chooses a span of a shift with two handles, which snap to ten minutes and come to rest on free time. */
export const TimelineSelector = memo(function TimelineSelector(props: TimelineSelectorProps) {
  const { color = colors.highlight, editable = true } = props;
  const { scale, stretches, free, blocked, placeOf, timeAt } = useShift(props);
  const { handleLayout, layout } = useLayoutSize();
  // Zero until the track has been measured. Drawing and dragging both wait for a positive width,
  // and the scale is at least one minute long, so nothing is divided by zero.
  const minuteWidth = (layout?.width ?? 0) / scale.length;

  const handles = useSharedValue(NO_HANDLES);
  const x = { start: useHandleX(handles, 'start', minuteWidth), end: useHandleX(handles, 'end', minuteWidth) };
  // The same places on this thread, for the texts.
  const [shown, setShown] = useState<Handles>(NO_HANDLES);

  // Sets both copies of the places together. A missing place leaves that handle where it is, and
  // `moving: null` lets it glide there.
  const place = (places: Partial<Places>) => {
    const current = handles.get();
    const next = { start: places.start ?? current.start, end: places.end ?? current.end, moving: null };
    handles.set(next);
    setShown(next);
  };
  // Both times joined into one text, so a change of either moves the handles, and equal texts on a
  // later render do not.
  const selection = `${props.selectedStart}|${props.selectedEnd}`;
  useOnChange(selection, () => place({ start: placeOf(props.selectedStart), end: placeOf(props.selectedEnd) }));

  // Only handles that have a place are reported. The comparison is with undefined because 0, the
  // start of the shift, is a valid place. A key step that finds no stop therefore changes and
  // reports nothing.
  const report = (places: Partial<Places>) => {
    place(places);
    if (places.start !== undefined) props.onChangeStart?.(timeAt(places.start));
    if (places.end !== undefined) props.onChangeEnd?.(timeAt(places.end));
  };
  // `settleHandles` is no worklet, so this has to run on the React Native thread.
  const adjustTimes = (released: Places) => report(settleHandles(released, stretches));

  const handlePanGesture = (touch: { x: number }) => {
    'worklet';
    const before = handles.get();
    // The touch is in pixels of the track; dividing by the width of a minute gives the place.
    const next = dragHandles(scale, before, touch.x / minuteWidth);
    // Snapping makes many updates equal: on a shift that starts on the hour, a finger at 56 and at
    // 64 both give 60. Leaving here spares a render for each of them.
    if (next.start === before.start && next.end === before.end && next.moving === before.moving) return;
    handles.set(next);
    // State can be set only on the React Native thread, so the copy for the texts is sent across.
    scheduleOnRN(setShown, next);
  };
  // With no minimum distance a plain tap places a handle too. Finalizing also follows a cancelled
  // gesture, so a handle cannot stay marked as moving.
  const pan = Gesture.Pan()
    .enabled(editable && minuteWidth > 0)
    .minDistance(0)
    .onBegin(handlePanGesture)
    .onUpdate(handlePanGesture)
    .onFinalize(() => {
      const released = handles.get();
      // Cleared here at once, so that the cursor already glides when the settled place arrives.
      handles.set({ ...released, moving: null });
      scheduleOnRN(adjustTimes, released);
    });

  return (
    <View {...leftToRight.props} style={[leftToRight.style, styles.selector]}>
      <View style={styles.frame}>
        <GestureDetector gesture={pan}>
          <View testID="timeline" onLayout={handleLayout} style={[styles.track, editable && styles.editable]}>
            {minuteWidth > 0 && (
              <>
                <Ticks timeAt={timeAt} length={scale.length} minuteWidth={minuteWidth} />
                <SelectedRanges ranges={free} minuteWidth={minuteWidth} startX={x.start} endX={x.end} color={color} />
                <BlockedRanges ranges={blocked} minuteWidth={minuteWidth} />
                <TimeCursor x={x.start} color={color} />
                <TimeCursor x={x.end} color={color} />
              </>
            )}
          </View>
        </GestureDetector>
      </View>
      <Ticks labelled timeAt={timeAt} length={scale.length} minuteWidth={minuteWidth} />
      <View pointerEvents="none" style={styles.over}>
        {editable &&
          HANDLES.map((handle) => (
            <HandleSlider
              key={handle}
              handle={handle}
              place={shown[handle]}
              length={scale.length}
              time={shown[handle] === UNPLACED ? undefined : timeAt(shown[handle])}
              onStep={(direction) => report({ [handle]: stepHandle(scale, stretches, shown, handle, direction) })}
            />
          ))}
        {HANDLES.map((handle) => (
          <TimeBubble
            key={handle}
            x={x[handle]}
            trackWidth={layout?.width ?? 0}
            visible={shown.moving === handle}
            time={shown[handle] === UNPLACED ? undefined : timeAt(shown[handle])}
            isValid={Boolean(findFree(stretches, shown[handle]))}
          />
        ))}
      </View>
    </View>
  );
});

/** The shift and its ranges in minutes from its start. */
function useShift({ start, end, remainingRanges, blockedRanges }: TimelineSelectorProps) {
  // The ranges are compared by identity, so a parent that builds new arrays on each render makes
  // this run again each time.
  return useMemo(() => {
    const [origin, last] = [getMomentTime(start), getMomentTime(end)];
    // Rounds down to the whole minute: 90 seconds after the start is place 1. A text without a
    // readable time has no place.
    const placeOf = (text: string | undefined) => {
      const time = parseTime(text);
      return time ? Math.floor((time.ms - origin.ms) / MINUTE_MS) : undefined;
    };
    const toStretch = (range: TimelineRange) => ({
      ...range,
      start: placeOf(range.start) ?? 0,
      end: placeOf(range.end) ?? 0,
    });
    // Kept apart for drawing, and merged below in order of start, because the search for the
    // closest free time walks from a stretch to its neighbours by index.
    const [free, blocked] = [remainingRanges.map(toStretch), blockedRanges.map(toStretch)];
    return {
      scale: makeScale(wallClock(origin).minute(), Math.max(placeOf(end) ?? 0, 1)),
      free,
      blocked,
      stretches: [...free, ...blocked].sort((a, b) => a.start - b.start),
      placeOf,
      // The way back from `placeOf`: place 90 is the origin plus 5,400,000 ms.
      timeAt: (place: number): OffsetTime => momentOfSpan({ start: origin, end: last }, origin.ms + place * MINUTE_MS),
    };
  }, [start, end, remainingRanges, blockedRanges]);
}

/** A handle keeps up with the finger, and glides wherever else it is sent. Unplaced, it lies before the track. */
function useHandleX(handles: SharedValue<Handles>, handle: Handle, minuteWidth: number) {
  return useDerivedValue(() => {
    const current = handles.get();
    // Returned without an animation, just outside the left edge, where the frame cuts the cursor
    // off.
    if (current[handle] < 0) return -LINE_WIDTH;
    const x = current[handle] * minuteWidth;
    // `moving` may name either handle. While it is set neither animates, since an animation
    // restarted at each update would lag behind the finger.
    return current.moving ? x : withTiming(x);
  });
}

/**
 * Padding plus border. With it the overlay lines up with the track, though it lies outside the
 * frame, whose hidden overflow would cut off the bubbles above.
 */
const EDGE = spacing('xs') + LINE_WIDTH;

const styles = StyleSheet.create({
  selector: { paddingHorizontal: spacing('xs') },
  frame: {
    overflow: 'hidden',
    borderWidth: LINE_WIDTH,
    borderColor: colors.lightGreyUnderlay,
    borderRadius: BORDER_RADIUS,
    backgroundColor: colors.lightGrey,
  },
  track: { height: TRACK_HEIGHT },
  editable: { cursor: 'pointer' },
  over: { position: 'absolute', top: LINE_WIDTH, left: EDGE, right: EDGE, height: TRACK_HEIGHT },
});
