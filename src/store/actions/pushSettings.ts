import type { UserPushSettings } from '@/domain/records/notification';
import type { Failure, NoFields } from './types';

export interface PushSettingsActions {
  PUSH_SETTINGS_REQUEST: NoFields;
  PUSH_SETTINGS_REQUEST_SUCCESS: { pushSettings: Partial<UserPushSettings> };
  PUSH_SETTINGS_REQUEST_FAILURE: Failure;
  /** The changed settings only. */
  UPDATE_PUSH_SETTINGS: { pushSettings: Partial<UserPushSettings> };
  UPDATE_PUSH_SETTINGS_SUCCESS: { pushSettings: Partial<UserPushSettings> };
  UPDATE_PUSH_SETTINGS_FAILURE: Failure;
}
