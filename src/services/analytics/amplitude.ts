import type { Types } from '@amplitude/analytics-react-native';
import { record } from './recorder';
import type { ReportValues } from './reports';

const keys = [
  'onb_authentication_view',
  'onb_sign_in',
  'onb_start',
  'onb_company_name',
  'onb_display_name',
  'local_notification_received',
  'local_notification_tap',
  'notifications_enabled',
  'get_started',
  'get_started_step',
  'clock_in',
  'clock_out',
  'add_timesheet',
  'export_report',
  'invite_screen_view',
  'invite_employee_start',
  'invite_employee_success',
  'invite_employee_failure',
  'join_company',
  'add_dm',
  'view_chat',
  'message_send',
  'message_interact',
  'check_announcements',
  'add_timesheet_click',
  'add_schedule_click',
  'add_job',
  'configure_pay_period',
  'configure_time_clock',
  'configure_payroll',
  'add_schedule',
  'edit_schedule',
  'add_client',
  'work_day_total_view',
  'edit_employee',
  'add_invoice',
  'add_folder',
  'add_work_day_task',
  'add_task_group',
  'add_policy',
  'swipe_list',
  'feature_interests',
  'user_role',
  'company_industry',
  'logout',
] as const;
type Key = (typeof keys)[number];

type Words<Text extends string> = Text extends `${infer First}_${infer Rest}`
  ? `${Capitalize<First>} ${Words<Rest>}`
  : Capitalize<Text>;
type EventName<Name extends Key> = Name extends 'add_dm' ? 'Add DM' : Words<Name>;
export type AmplitudeEvent = EventName<Key>;

const toEventName = (key: Key): string =>
  key === 'add_dm' ? 'Add DM' : key.replace(/(^|_)(.)/g, (_, gap, letter) => (gap && ' ') + letter.toUpperCase());

/** The events of product analytics: `clock_in` is told as "Clock In". */
export const AmplitudeEvents = Object.fromEntries(keys.map((key) => [key, toEventName(key)])) as {
  readonly [Name in Key]: EventName<Name>;
};

/** Start it without waiting: the service may take its time, or not answer at all. */
export const trackAmplitude = (
  event: AmplitudeEvent,
  ...details: [properties?: ReportValues, options?: Types.EventOptions]
) => record('amplitudeEvent', event, ...details);
