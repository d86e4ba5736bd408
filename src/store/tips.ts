/** Tips point at a control the first time it shows. Those of a group show one after another, each once per device. */
export const Tips = {
  CHANGE_DAY: 'change_day',
  OPEN_CALENDAR: 'open_calendar',
  CHANGE_MONTH: 'change_month',
  PLANNER_SCHEDULE: 'planner_schedule',
  PLANNER_SCHEDULE_SUMMARY: 'planner_schedule_summary',
  SCHEDULE_WEEKDAYS: 'schedule_weekdays',
  SCHEDULE_REPEAT: 'schedule_repeat',
  SCHEDULE_TIME: 'schedule_time',
  SCHEDULE_JOB: 'schedule_job',
  SCHEDULE_EMPLOYEES: 'schedule_employees',
  SCHEDULE_NOTES: 'schedule_notes',
  WORK_DAY_ITEM_MAP: 'work_day_item_map',
  FILE_DRAWER_BUTTON: 'file_drawer_button',
  VIDEO_MINIMIZE: 'video-minimize',
  READ_RECEIPT: 'read-receipt',
} as const;
export type Tips = (typeof Tips)[keyof typeof Tips];

export const TipGroups = {
  PLANNER: 'planner',
  SCHEDULE: 'schedule',
  WORK_DAYS: 'work_days',
  VIDEO: 'video',
  CHAT: 'chat',
} as const;
export type TipGroups = (typeof TipGroups)[keyof typeof TipGroups];

export interface TipId {
  tipGroup: TipGroups;
  tip: Tips;
}

export interface TipStep {
  /** Place in the group, from 0. */
  order: number;
  /** Type of an action that completes the tip while it is on screen. */
  completeAction?: string;
}

export const tipSteps: Record<TipGroups, { [tip in Tips]?: TipStep }> = {
  chat: { 'read-receipt': { order: 0 } },
  video: { 'video-minimize': { order: 0 } },
  work_days: { work_day_item_map: { order: 0 } },
  planner: {
    planner_schedule: { order: 0, completeAction: 'PLANNER_CREATE_SCHEDULE' },
    file_drawer_button: { order: 1 },
    planner_schedule_summary: { order: 2, completeAction: 'PLANNER_SEE_SCHEDULE_SUMMARY' },
  },
  schedule: {
    schedule_weekdays: { order: 0 },
    schedule_repeat: { order: 1 },
    schedule_time: { order: 2 },
    schedule_job: { order: 3 },
    schedule_employees: { order: 4 },
    schedule_notes: { order: 5 },
  },
};

/** A stored tip may be of an older build and no longer be there. */
export function findTipStep({ tipGroup, tip }: TipId): TipStep | undefined {
  return tipSteps[tipGroup]?.[tip];
}
