import type { StyleProp, ViewStyle } from 'react-native';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import type { TimelineRow } from './rows';

export interface TimelineGridProps {
  days: readonly string[];
  rows: readonly TimelineRow[];
  /** The grid scrolls there when it mounts and whenever this changes. */
  scrollTarget: number;
  onRequestPress: (request: TimeOffRequest) => void;
  /** Of what scrolls up and down. */
  contentStyle?: StyleProp<ViewStyle>;
}
