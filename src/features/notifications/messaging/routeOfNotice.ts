import { LinkMessageTypes } from '@/domain/constants';
import type { CompanyFeatures } from '@/domain/records/company';
import type { PushMessageData } from '@/domain/records/notification';
import type { RouteArguments, RouteName } from '@/services/navigation/routes';

type Route = { [Name in RouteName]: RouteArguments<Name> }[RouteName];

/** The screen that a notice opens. Its details travel as parameters, so that a screen treats notices and links alike. */
export function routeOfNotice(data: PushMessageData, features: CompanyFeatures): Route | undefined {
  const { type, date, workDayId, scheduleId, chatId, jobId } = data;
  switch (type) {
    case LinkMessageTypes.workDaySubmit:
    case LinkMessageTypes.noteAdded:
      return features.timesheets ? ['planner', { action: type, date, workDay: workDayId }] : ['planner'];
    case LinkMessageTypes.scheduleTaskComplete:
      return features.scheduling ? ['planner', { action: type, date, schedule: scheduleId }] : ['planner'];
    case LinkMessageTypes.scheduleCreated:
    case LinkMessageTypes.scheduleUpdated:
      return features.scheduling ? ['my-hours', { action: type, date, schedule: scheduleId }] : ['my-hours'];
    case LinkMessageTypes.hoursLost:
      return ['my-hours', { date, initialFilter: 'timesheet' }];
    case LinkMessageTypes.clockOutReminder:
      return ['my-hours'];
    case LinkMessageTypes.payDay:
      return ['manage-pay-period'];
    case LinkMessageTypes.announcementAdded:
    case LinkMessageTypes.chatMessageReceived:
      return ['chat', { chat: chatId }];
    case LinkMessageTypes.jobTaskComplete:
      return jobId ? ['job-details', { jobId }] : undefined;
    case LinkMessageTypes.inviteEmployees:
      return ['link-employee', { placement: 'notification' }];
    case LinkMessageTypes.newEmployee:
      return ['employees'];
    case LinkMessageTypes.pendingTimeOffRequest:
      return ['time-off', { filter: 'requests' }];
    case LinkMessageTypes.approvedTimeOffRequest:
      return ['time-off'];
    default:
      return undefined;
  }
}
