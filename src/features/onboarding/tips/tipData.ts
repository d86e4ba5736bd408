import { t, type TextKey } from '@/i18n';
import { type TipGroups, type Tips, type TipStep, tipSteps } from '@/store/tips';

export interface TipData extends TipStep {
  title: string;
  message: string;
  /** "Next" when there is none. */
  buttonLabel?: string;
}

type Texts = readonly [title: TextKey, message: TextKey, button?: TextKey];

/** Every tip with its texts in the app's language. */
export function getTipData(): Record<TipGroups, { [tip in Tips]?: TipData }> {
  const { chat, video, work_days, planner, schedule } = tipSteps;
  return {
    chat: translate(chat),
    video: translate(video),
    work_days: translate(work_days),
    planner: translate(planner),
    schedule: translate(schedule),
  };
}

const texts: Partial<Record<string, Texts>> = {
  'read-receipt': ['tips:chat_read_receipt_title', 'tips:chat_read_receipt_message', 'common:done'],
  'video-minimize': ['tips:video_miminize_title', 'tips:video_miminize_message', 'common:done'],
  work_day_item_map: ['tips:work_day_item_map_title', 'tips:work_day_item_map_message', 'common:done'],
  planner_schedule: ['tips:create_schedule_title', 'tips:create_schedule_message', 'common:done'],
  file_drawer_button: ['common:view_files', 'tips:view_files_from_the_drawer', 'common:done'],
  planner_schedule_summary: ['tips:schedule_summary_title', 'tips:schedule_summary_message', 'common:done'],
  schedule_weekdays: ['tips:schedule_weekday_input_title', 'tips:schedule_weekday_input_message'],
  schedule_repeat: ['tips:schedule_repeat_title', 'tips:schedule_repeat_message'],
  schedule_time: ['tips:schedule_time_input_title', 'tips:schedule_time_input_message'],
  schedule_job: ['tips:schedule_job_input_title', 'tips:schedule_job_input_message'],
  schedule_employees: ['tips:schedule_employee_select_title', 'tips:schedule_employee_select_message'],
  schedule_notes: ['tips:schedule_notes_title', 'tips:schedule_notes_message'],
} satisfies { [tip in Tips]?: Texts };

function translate(steps: Record<string, TipStep>): Record<string, TipData> {
  const data: Record<string, TipData> = {};
  for (const [tip, step] of Object.entries(steps)) {
    const [title, message, button] = texts[tip] ?? [];
    if (title && message)
      data[tip] = { ...step, title: t(title), message: t(message), buttonLabel: button && t(button) };
  }
  return data;
}
