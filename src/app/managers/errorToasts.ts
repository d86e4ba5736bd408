import type { TextKey } from '@/i18n';
import type { RootState } from '@/store/rootReducer';

/** Failures that no screen shows by itself, the weightier first. */
const failures: readonly [read: (state: RootState) => unknown, text: TextKey][] = [
  [({ employees }) => employees.cancelInviteError, 'errors:cancel_invite_error'],
  [({ employees }) => employees.deleteError, 'errors:lay_off_employee_error'],
  [({ chatMessaging }) => chatMessaging.addMessageError, 'common:network_error_toast'],
  [({ chatMessaging }) => chatMessaging.chatHistoryError, 'common:network_error_toast'],
  [({ chatMessaging }) => chatMessaging.deleteChatError, 'common:network_error_toast'],
  [({ chatMessaging }) => chatMessaging.editMessageError, 'common:network_error_toast'],
  [({ chatMessaging }) => chatMessaging.updateChatError, 'common:network_error_toast'],
  [({ chatMessaging }) => chatMessaging.searchChatHistoryError, 'common:network_error_toast'],
  [({ chatMessaging }) => chatMessaging.addAnnouncementError, 'common:network_error_toast'],
  [({ chatMessaging }) => chatMessaging.deleteAnnouncementError, 'common:network_error_toast'],
  [({ chatMessaging }) => chatMessaging.deleteMessageError, 'common:network_error_toast'],
  [({ workDays }) => workDays.jobHistoryError, 'common:failed_to_load'],
  [({ holidays }) => holidays.deleteError, 'holiday:delete_error'],
  [({ holidays }) => holidays.createError, 'holiday:create_error'],
  [({ company }) => company.gpsError, 'common:network_error_toast'],
];

/** Which failures stand, in the order of their weight. */
export const selectFailures = (state: RootState): boolean[] => failures.map(([read]) => Boolean(read(state)));

/** The text for the first failure that is new. */
export function newFailureText(before: readonly boolean[], now: readonly boolean[]): TextKey | undefined {
  return failures.find((_, index) => now[index] && !before[index])?.[1];
}
