import { type NativeScrollEvent, Platform } from 'react-native';
import { isRTL } from '../theme/direction';

/** Right to left, phones count the offset from the left end of the content, and browsers down from its start. */
const countsFromLeft = isRTL && Platform.OS !== 'web';
const countsDown = isRTL && Platform.OS === 'web';

type Extent = Pick<NativeScrollEvent, 'contentOffset' | 'contentSize' | 'layoutMeasurement'>;

/** How far a row has been scrolled from its start. */
export function distanceFromStart({ contentOffset, contentSize, layoutMeasurement }: Extent): number {
  'worklet';
  if (countsFromLeft) return contentSize.width - layoutMeasurement.width - contentOffset.x;
  return countsDown ? -contentOffset.x : contentOffset.x;
}
