import { TutorialVideoIds } from '@/domain/constants';

export interface TutorialVideo {
  id: TutorialVideoIds;
  /** English. The poster shows it; the search and screen readers use this one. */
  title: string;
  keywords: readonly string[];
  /** The stem of the analytics event. */
  eventId: string;
  /** The name of the video's and the poster's file, without extension. */
  file: string;
}

export const tutorialVideos = {
  FEATURES: {
    id: TutorialVideoIds.FEATURES,
    title: 'Ovanto Features',
    keywords: ['overview', 'features'],
    eventId: 'feature',
    file: 'overview',
  },
  TIME_CLOCK_SETTINGS: {
    id: TutorialVideoIds.TIME_CLOCK_SETTINGS,
    title: 'Time Clock Settings',
    keywords: ['settings', 'time', 'hours', 'timesheet', 'clock'],
    eventId: 'clocksettings',
    file: 'time-clock-settings',
  },
  SUBMITTING_TIMESHEETS: {
    id: TutorialVideoIds.SUBMITTING_TIMESHEETS,
    title: 'Submitting Timesheets',
    keywords: ['timesheet', 'clock', 'hours', 'time', 'track'],
    eventId: 'submithours',
    file: 'submitting-timesheets',
  },
  TRACKING_JOB_LABOR: {
    id: TutorialVideoIds.TRACKING_JOB_LABOR,
    title: 'Tracking Job Labor',
    keywords: ['job', 'labor', 'track'],
    eventId: 'trackjobs',
    file: 'tracking-job-labor',
  },
  HANDLING_PAY_DAY: {
    id: TutorialVideoIds.HANDLING_PAY_DAY,
    title: 'Handling Pay Day',
    keywords: ['pay day', 'pay period', 'payday'],
    eventId: 'payday',
    file: 'handling-pay-day',
  },
  EXPORTING_TIMESHEETS: {
    id: TutorialVideoIds.EXPORTING_TIMESHEETS,
    title: 'Exporting Timesheet Reports',
    keywords: ['export', 'timesheet', 'reports'],
    eventId: 'export',
    file: 'exporting-timesheets',
  },
  ASSIGNING_JOB_TASKS: {
    id: TutorialVideoIds.ASSIGNING_JOB_TASKS,
    title: 'Assigning Job Tasks',
    keywords: ['job', 'tasks', 'assign'],
    eventId: 'jobtask',
    file: 'assigning-job-tasks',
  },
  SCHEDULING_EMPLOYEES: {
    id: TutorialVideoIds.SCHEDULING_EMPLOYEES,
    title: 'Scheduling Employees',
    keywords: ['schedule', 'add', 'create'],
    eventId: 'schedule',
    file: 'scheduling-employees',
  },
  SHARING_JOB_FILES: {
    id: TutorialVideoIds.SHARING_JOB_FILES,
    title: 'Sharing Job Files',
    keywords: ['job', 'file'],
    eventId: 'files',
    file: 'sharing-job-files',
  },
} satisfies Record<string, TutorialVideo>;

export const tutorialVideoList: readonly TutorialVideo[] = Object.values(tutorialVideos);

/** A search finds among all videos; without one the featured ones stand apart. */
export function listVideos(search: string, featuredIds: readonly TutorialVideoIds[] = []) {
  if (search) return { featured: [], others: tutorialVideoList.filter((video) => matches(video, search)) };
  return {
    featured: tutorialVideoList.filter(({ id }) => featuredIds.includes(id)),
    others: tutorialVideoList.filter(({ id }) => !featuredIds.includes(id)),
  };
}

export const TILE_WIDTH = 400;

/** As few tiles in a row as leave none wider than `TILE_WIDTH`. */
export function tileWidth(available: number): number | '100%' {
  return available < TILE_WIDTH ? '100%' : Math.floor(available / Math.ceil(available / TILE_WIDTH));
}

function matches({ title, keywords }: TutorialVideo, search: string): boolean {
  const text = search.toLowerCase();
  return title.toLowerCase().includes(text) || keywords.some((word) => word.includes(text) || text.includes(word));
}
