import { StyleSheet, View } from 'react-native';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { colors, spacing } from '@/components/theme';
import { surface } from '@/components/theme/surface';
import { shadeColor } from '@/domain/company/colors';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import { useAppSelector } from '@/store/hooks';
import { getTimeOffPolicies } from '@/store/selectors';
import { formatDays, getPolicyName } from '../requestTexts';
import { DAY_WIDTH, type Segment } from './rows';

interface RequestDayViewProps extends Segment {
  /** Whose leave it is. */
  name?: string;
  onPress: (request: TimeOffRequest) => void;
}

/** A bar in its policy's colour, outlined for partial days. It is pressed over the row's whole height. */
export function RequestDayView({ request, offset, width, days, isStart, isEnd, name, onPress }: RequestDayViewProps) {
  const policy = useAppSelector((state) => getTimeOffPolicies(state).get(request.policy));
  // Bars come before the policies on a device that opens the timeline for the first time.
  const unknownColor = useAppSelector((state) => (state.timeOff.policiesLoaded ? colors.highlight : colors.bgDark));
  const color = policy?.color ?? unknownColor;
  const isPartial = !!request.spanOfDay && request.spanOfDay !== 'full';
  const fill = { borderColor: color, backgroundColor: isPartial ? shadeColor(color, 0.3) : color };
  return (
    <QuietSurface
      {...surface({ focus: 'inside' })}
      accessibilityLabel={[name, getPolicyName(policy), formatDays(days, 'MMM Do')].filter(Boolean).join(', ')}
      onPress={() => onPress(request)}
      style={[styles.target, { start: offset * DAY_WIDTH, width }]}
    >
      <View
        style={[styles.bar, fill, request.startTime ? styles.hours : [isStart && styles.start, isEnd && styles.end]]}
      />
    </QuietSurface>
  );
}

const OUTLINE = 2;
const RADIUS = 8;

const styles = StyleSheet.create({
  // Leave of a few minutes can still be seen and pressed.
  target: { position: 'absolute', top: 0, bottom: 0, minWidth: spacing('xs'), justifyContent: 'center' },
  bar: { height: 32, borderTopWidth: OUTLINE, borderBottomWidth: OUTLINE },
  hours: { borderRadius: spacing('xs') },
  start: {
    marginStart: spacing('xs'),
    borderStartWidth: OUTLINE,
    borderTopStartRadius: RADIUS,
    borderBottomStartRadius: RADIUS,
  },
  end: { marginEnd: spacing('xs'), borderEndWidth: OUTLINE, borderTopEndRadius: RADIUS, borderBottomEndRadius: RADIUS },
});
