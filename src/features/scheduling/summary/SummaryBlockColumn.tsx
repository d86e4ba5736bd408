import { memo, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { PressSurface } from '@/components/surfaces/PressSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, avatarColors, colors, fontWeightStyle, spacing } from '@/components/theme';
import { getUserColor, shadeColor } from '@/domain/company/colors';
import type { Job } from '@/domain/records/job';
import type { Employee } from '@/domain/records/people';
import type { Schedule } from '@/domain/records/schedule';
import { useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors/getters';
import type { ScheduleBlock } from '@/store/selectors/schedules';
import { formatShift } from '../list/ScheduleItem';
import { BLOCK_HEIGHT, COLUMN_GAP, placeBlocks } from './timeline';

interface SummaryBlockColumnProps {
  blocks: readonly ScheduleBlock[];
  employee: Employee;
  jobs: Readonly<Record<string, Job>>;
  width: number;
  onPress?: (schedule: Schedule) => void;
}

/** The shifts of one person over the hours of a day. */
export const SummaryBlockColumn = memo(function SummaryBlockColumn(props: SummaryBlockColumnProps) {
  const { blocks, employee, jobs, width, onPress } = props;
  const color = useAppSelector((state) =>
    getUserColor(getCompany(state), employee, { avatarColors, highlight: colors.highlight }),
  );
  const placed = useMemo(() => placeBlocks(blocks, width), [blocks, width]);
  return (
    <View style={[styles.column, { width }]}>
      {placed.map(({ schedule, start, end, ...place }) => {
        const jobName = jobs[schedule.jobId]?.name;
        const height = (end - start) * BLOCK_HEIGHT;
        const length = height - 2 * PADDING;
        const isUpright = height > place.width && hasLongWord(jobName, place.width);
        return (
          <PressSurface
            key={schedule.id}
            accessibilityLabel={[employee.name, formatShift(schedule), jobName].filter(Boolean).join(', ')}
            onPress={() => onPress?.(schedule)}
            style={[styles.block, { top: start * BLOCK_HEIGHT, height, start: place.offset, width: place.width - 3 }]}
          >
            <View style={[styles.tint, { backgroundColor: shadeColor(color, 0.14), borderStartColor: color }]}>
              <Text
                numberOfLines={isUpright ? 1 : undefined}
                style={[styles.job, isUpright ? [styles.upright, { width: length, maxWidth: length }] : wholeWords]}
              >
                {jobName}
              </Text>
            </View>
          </PressSurface>
        );
      })}
    </View>
  );
});

/** In the browser long words are cut at the edge; broken by letters, nobody could read them. */
export const wholeWords: object = { wordWrap: 'normal' };

const PADDING = spacing('xs');
const BORDER = 4;
const LINE = 16;
/** Of a letter, on average. */
const LETTER_WIDTH = 6.5;

/** Whether a block of that width would cut a word of the name. */
const hasLongWord = (name = '', width: number) =>
  name.split(/\s/).some((word) => word.length * LETTER_WIDTH > width - BORDER - 2 * PADDING);

const styles = StyleSheet.create({
  column: { height: 24 * BLOCK_HEIGHT, marginEnd: COLUMN_GAP },
  // White under the tint hides the hour lines. A shift without a length still has room for a line of text.
  block: { position: 'absolute', minHeight: 22, borderRadius: 5, overflow: 'hidden', backgroundColor: colors.white },
  tint: { flex: 1, padding: PADDING, borderStartWidth: BORDER },
  job: { ...AppTheme.textExtraSmall, ...fontWeightStyle('semibold') },
  // Such a name runs down the block.
  upright: {
    position: 'absolute',
    top: PADDING,
    left: PADDING + LINE,
    height: LINE,
    lineHeight: LINE,
    textAlign: 'left',
    transformOrigin: 'top left',
    transform: [{ rotate: '90deg' }],
  },
});
