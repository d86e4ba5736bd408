// The shared vocabularies. Their texts reach stored records, notifications and requests.

import type { ValueOf } from './utils/types';

export const PayPeriods = {
  WEEKLY: 'weekly',
  BI_WEEKLY: 'biWeekly',
  TWICE_MONTHLY: 'twiceMonthly',
  MONTHLY: 'monthly',
  BEFORE_END_OF_MONTH: 'beforeEndOfMonth',
} as const;
export type PayPeriods = ValueOf<typeof PayPeriods>;

/** Whether the hours over the cut-off are counted within a work week or within one day. */
export const OvertimeTypes = { WEEKLY: 'weekly', DAILY: 'daily' } as const;
export type OvertimeTypes = ValueOf<typeof OvertimeTypes>;

/** Hours and minutes only, or start and end times with breaks. */
export const WorkDayFormats = { simple: 'SIMPLE', detail: 'DETAIL' } as const;
export type WorkDayFormats = ValueOf<typeof WorkDayFormats>;

/** How the planner's date ranges step. */
export const DateRangeModes = { payPeriod: 'PAY_PERIOD', monthly: 'MONTHLY' } as const;
export type DateRangeModes = ValueOf<typeof DateRangeModes>;

/** The kinds of screen that keep a current day and range of their own. */
export const DateKeys = { daily: 'DAILY', employee: 'EMPLOYEE', activeUser: 'ACTIVE_USER', job: 'JOB' } as const;
export type DateKeys = ValueOf<typeof DateKeys>;

/** The keys of a company's feature switches. */
export const Features = {
  TIMESHEETS: 'timesheets',
  SCHEDULING: 'scheduling',
  GPS: 'gps',
  TIME_OFF: 'timeOff',
  PHOTO_TIME_CLOCK: 'photoTimeClock',
} as const;
export type Features = ValueOf<typeof Features>;

/** What a notification announces; a tapped one is routed by it. */
export const LinkMessageTypes = {
  inviteEmployees: 'invite_employees',
  workDaySubmit: 'work_day_submit',
  hoursLost: 'hours_lost',
  scheduleUpdated: 'schedule_updated',
  scheduleCreated: 'schedule_created',
  announcementAdded: 'announcement_added',
  chatMessageReceived: 'chat_message_received',
  payDay: 'pay_day',
  noteAdded: 'note_added',
  jobTaskComplete: 'job_task_complete',
  scheduleTaskComplete: 'schedule_task_complete',
  clockOutReminder: 'clock_out_reminder',
  newEmployee: 'new_employee',
  pendingTimeOffRequest: 'pending_time_off_request',
  approvedTimeOffRequest: 'approved_time_off_request',
} as const;
export type LinkMessageTypes = ValueOf<typeof LinkMessageTypes>;

/** Where Android files the server's pushes; it sounds, unlike that of the app's own reminders. */
export const PUSH_CHANNEL = 'pushes';

/** A local notification is cancelled by its id before it is scheduled again. */
export const LocalPushNotificationIds = { PAY_DAY: '6969', CLOCK_OUT_REMINDER: '1' } as const;
export type LocalPushNotificationIds = ValueOf<typeof LocalPushNotificationIds>;

export const ChatTypes = { TEAM: 'team_chat', TASK: 'task_chat', GROUP: 'group_chat', DM: 'dm_chat' } as const;
export type ChatTypes = ValueOf<typeof ChatTypes>;

/** Who sees a job's folder or notes: everyone who sees the job, or admins. */
export const PrivacyLevels = { PUBLIC: 'public', ADMIN: 'admin' } as const;
export type PrivacyLevels = ValueOf<typeof PrivacyLevels>;

export const FirebaseAuthStates = { ACTIVE: 'ACTIVE', INACTIVE: 'INACTIVE' } as const;
export type FirebaseAuthStates = ValueOf<typeof FirebaseAuthStates>;

export const ExportFormats = { CSV: 'csv', PDF: 'pdf' } as const;
export type ExportFormats = ValueOf<typeof ExportFormats>;

/** Whether a totals view covers the current day or the current range. */
export const WorkDayTotalFilters = { day: 'day', range: 'range' } as const;
export type WorkDayTotalFilters = ValueOf<typeof WorkDayTotalFilters>;

/** Whether a schedule edit reaches one date or the whole repeating schedule. */
export const EditModes = { single: 'single', master: 'master' } as const;
export type EditModes = ValueOf<typeof EditModes>;

/** The modes of an e-mail action link that the app accepts. */
export const VerificationModes = {
  RESET_PASSWORD: 'resetPassword',
  VERIFY_EMAIL: 'verifyEmail',
  VERIFY_AND_CHANGE_EMAIL: 'verifyAndChangeEmail',
  RECOVER_EMAIL: 'recoverEmail',
} as const;
export type VerificationModes = ValueOf<typeof VerificationModes>;

/** The sections of the company settings that other screens open directly. */
export const CompanySettingLinks = {
  photoClockIn: 'photoClockIn',
  shiftPremiums: 'shiftPremiums',
  paidBreaks: 'paidBreaks',
  quarterHourRounding: 'quarterHourRounding',
} as const;
export type CompanySettingLinks = ValueOf<typeof CompanySettingLinks>;

/** The steps of the set-up checklist, also the field names of its stored record. */
export const CompanyOnboardingChecklistSteps = {
  CREATE_COMPANY: 'create-company',
  PAY_PERIOD: 'pay-period',
  TIME_CLOCK_SETTINGS: 'time-clock-settings',
  OVERTIME_SETTINGS: 'overtime-settings',
  INVITE_EMPLOYEES: 'invite-employees',
} as const;
export type CompanyOnboardingChecklistSteps = ValueOf<typeof CompanyOnboardingChecklistSteps>;

export const Tutorials = {
  signUp: 'SIGN_UP',
  linkCompany: 'LINK_COMPANY',
  registerEmployer: 'REGISTER_EMPLOYER',
  registerEmployee: 'REGISTER_EMPLOYEE',
  linkEmployee: 'LINK_EMPLOYEE',
  addJob: 'ADD_JOB',
  enableGps: 'ENABLE_GPS',
  employerTour: 'EMPLOYER_TOUR',
} as const;
export type Tutorials = ValueOf<typeof Tutorials>;

export const TutorialVideoIds = {
  CREATING_COMPANY: 'creating-a-company',
  JOINING_COMPANY: 'joining-a-company',
  FEATURES: 'ovanto-features',
  LINKING_EMPLOYEES: 'linking-employees',
  TIME_CLOCK_SETTINGS: 'time-clock-settings',
  SUBMITTING_TIMESHEETS: 'submitting-timesheets',
  TRACKING_JOB_LABOR: 'tracking-job-labors',
  HANDLING_PAY_DAY: 'handling-pay-day',
  EXPORTING_TIMESHEETS: 'exporting-timesheets',
  ASSIGNING_JOB_TASKS: 'assigning-job-tasks',
  SCHEDULING_EMPLOYEES: 'scheduling-employees',
  SHARING_JOB_FILES: 'sharing-job-files',
} as const;
export type TutorialVideoIds = ValueOf<typeof TutorialVideoIds>;

export const RemoteConfigValues = { ONBOARDING_THEME: 'onboarding_theme' } as const;
export type RemoteConfigValues = ValueOf<typeof RemoteConfigValues>;

/** The form of every stored, keyed and compared day. */
export const MOMENT_DATE_FORMAT = 'YYYY-MM-DD';

export const MAX_EMPLOYEE_NAME_LENGTH = 30;

/** The rendering window of the long work-day lists. */
export const FLAT_LIST_WINDOW_SIZE = process.env.EXPO_OS === 'ios' ? 20 : 12;

/** Stacking levels of overlays. */
export const Z_INDEX = { header: 100, drawer: 200, modal: 300, webNotification: 400, alert: 500 } as const;

export const TEAM_CHAT_ID = ChatTypes.TEAM;
export const TASK_CHAT = ChatTypes.TASK;
