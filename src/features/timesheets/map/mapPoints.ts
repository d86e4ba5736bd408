import type { GeoPosition, WorkDay } from '@/domain/records/workDay';
import { capitalize, numberWithSuffix } from '@/domain/utils/format';
import { t } from '@/i18n';

export interface WorkDayMapPoint {
  type: 'clock-in' | 'break-start' | 'break-end' | 'clock-out';
  /** The work day still runs. */
  active: boolean;
  date?: string | null;
  position: GeoPosition;
  address?: string | null;
  title: string;
}

type Event = Omit<WorkDayMapPoint, 'active' | 'position'> & { position?: GeoPosition | null };

/** Where a work day was clocked, in the order of the day. */
export function coordsFromWorkDay(workDay: WorkDay): WorkDayMapPoint[] {
  const breaks = (workDay.breaks ?? []).flatMap((entry, index): Event[] => {
    const title = (text: string) => `${numberWithSuffix(index + 1)} ${capitalize(text)}`;
    return [
      {
        type: 'break-start',
        date: entry.startTime,
        position: entry.startPosition,
        address: entry.startAddress,
        title: title(t('work_day:break_start')),
      },
      {
        type: 'break-end',
        date: entry.endTime,
        position: entry.endPosition,
        address: entry.endAddress,
        title: title(t('work_day:break_end')),
      },
    ];
  });
  const events: Event[] = [
    {
      type: 'clock-in',
      date: workDay.startTime || workDay.date,
      position: workDay.startPosition,
      address: workDay.startLocation,
      title: t('common:clock_in'),
    },
    ...breaks,
    {
      type: 'clock-out',
      date: workDay.endTime || workDay.date,
      position: workDay.endPosition,
      address: workDay.endLocation,
      title: t('common:clock_out'),
    },
  ];
  const active = Boolean(workDay.startDate);
  return events.flatMap(({ position, ...event }) => (position ? { ...event, position, active } : []));
}

/** Points at the same place count as one. */
export const placeOf = ({ position }: WorkDayMapPoint): string => `${position.latitude}-${position.longitude}`;
