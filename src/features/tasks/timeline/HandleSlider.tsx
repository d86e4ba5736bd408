/*
 * Gives one handle of the timeline a focusable slider that reports steps without moving anything
 * itself. Key presses and accessibility actions meet in one function, which turns their name into
 * a direction for `onStep`; the parent works out the new place and passes it back as `place` and
 * `time`.
 */
import { Platform, StyleSheet, View } from 'react-native';
import { spacing } from '@/components/theme';
import type { OffsetTime } from '@/domain/dates/dates';
import { formatTime } from '@/domain/dates/localizedDates';
import { t } from '@/i18n';
import type { Handle } from './timeline';

interface HandleSliderProps {
  handle: Handle;
  place: number;
  length: number;
  /** Missing while the handle is unplaced. */
  time?: OffsetTime;
  onStep: (direction: 1 | -1) => void;
}

/**
 * Names of keys and of accessibility actions share one table. Any other name gives undefined and
 * is ignored.
 */
const directions: Partial<Record<string, 1 | -1>> = {
  ArrowRight: 1,
  ArrowUp: 1,
  increment: 1,
  ArrowLeft: -1,
  ArrowDown: -1,
  decrement: -1,
};
const actions = [{ name: 'increment' }, { name: 'decrement' }];

/** A handle for the keyboard and for screen readers. All that is seen of it is its focus ring. */
export function HandleSlider({ handle, place, length, time, onStep }: HandleSliderProps) {
  // An unplaced handle is announced at its own end of the shift, which is also the side from which
  // its first step starts looking.
  const value = time ? place : handle === 'start' ? 0 : length;
  const step = (name: string, event?: KeyboardEvent) => {
    const direction = directions[name];
    if (!direction) return;
    // Comes after the check, so arrows do not scroll the page while Tab and other keys keep their
    // usual effect.
    event?.preventDefault();
    onStep(direction);
  };
  const keys: object = Platform.OS === 'web' ? { onKeyDown: (event: KeyboardEvent) => step(event.key, event) } : {};
  return (
    <View
      {...keys}
      accessible
      role="slider"
      tabIndex={0}
      aria-label={t(handle === 'start' ? 'common:start' : 'common:end')}
      aria-valuemin={0}
      aria-valuemax={length}
      aria-valuenow={value}
      aria-valuetext={time ? formatTime(time) : '--'}
      accessibilityActions={actions}
      onAccessibilityAction={({ nativeEvent }) => step(nativeEvent.actionName)}
      style={[styles.slider, { left: `${(100 * value) / length}%` }]}
    />
  );
}

const WIDTH = spacing('sm');

const styles = StyleSheet.create({
  slider: { position: 'absolute', top: 0, bottom: 0, width: WIDTH, marginLeft: -WIDTH / 2, borderRadius: WIDTH / 2 },
});
