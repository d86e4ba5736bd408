import { WorkDayFormats } from '@/domain/constants';
import type { Job } from '@/domain/records/job';
import type { WorkDay } from '@/domain/records/workDay';
import { t } from '@/i18n';
import { DEVICE_WIDTH, fontScale, HORIZONTAL_PADDING, ITEM_CONTENT_SPACING, spacing } from './metrics';

/** What a list of work days knows of its rows, as far as it changes their height. */
export interface WorkDayRowProperties {
  company?: { timeFormatOption?: string | null } | null;
  activeUser?: { id?: string } | null;
  job?: Pick<Job, 'name'> | null;
  hideJob?: boolean;
  /** Of the list; the device's unless given. */
  width?: number;
}

const EDGE = spacing('md');
const BLOCK_GAP = spacing('md');
const COLOUR_LINE = 4;
const PILL = 32 * fontScale;
const PILL_GAP = spacing('sm');

/** Of a row as the lists draw it. Where pills wrap it goes by the usual width of their letters. */
export function getWorkDayHeight(workDay: WorkDay, properties: WorkDayRowProperties): number {
  const { startTime, breaks, startPosition, endPosition, activeTask, clockInPhoto, clockOutPhoto } = workDay;
  const { company, job, hideJob } = properties;
  const isOwn = workDay.employeeID === properties.activeUser?.id && !workDay.overnightStartId;
  const photos = [clockInPhoto && t('common:start_photo'), clockOutPhoto && t('common:end_photo')];
  const buttons = [
    (workDay.notes?.length || isOwn) && t('common:notes'),
    (workDay.tasks?.length || activeTask || isOwn) && t('common:tasks'),
    !hideJob && job?.name,
  ];
  return sum([
    2 * EDGE + 34 * fontScale + 2 * ITEM_CONTENT_SPACING + COLOUR_LINE + 1,
    company?.timeFormatOption === WorkDayFormats.detail && startTime && 24 * fontScale,
    (workDay.overnightStartDate || workDay.overnightEndDate) && spacing('xs') + 18 * fontScale,
    breaks?.length && BLOCK_GAP + 2 * spacing('sm') + (18 + 32 * breaks.length) * fontScale,
    (startPosition || endPosition) && BLOCK_GAP + 45,
    activeTask && BLOCK_GAP + 38 * fontScale,
    pillsHeight(photos, properties.width),
    pillsHeight(buttons, properties.width),
    workDay.offline && BLOCK_GAP + 18 * fontScale,
  ]);
}

type Maybe<Value> = Value | false | '' | 0 | null | undefined;

const sum = (heights: Maybe<number>[]): number => heights.reduce<number>((total, height) => total + (height || 0), 0);

function pillsHeight(labels: Maybe<string>[], width = DEVICE_WIDTH): number {
  const room = width - 2 * HORIZONTAL_PADDING;
  let lines = 0;
  let left = 0;
  for (const label of labels) {
    if (!label) continue;
    const pill = Math.min(46 + 7 * label.length * fontScale, room);
    if (lines === 0 || pill > left) {
      lines += 1;
      left = room;
    }
    left -= pill + PILL_GAP;
  }
  return lines && BLOCK_GAP + lines * PILL + (lines - 1) * PILL_GAP;
}
