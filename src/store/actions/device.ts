import type { NoFields } from './types';

/** The device and the user's preferences on it. */
export interface DeviceActions {
  NETWORK_STATUS_CHANGE: { connected: boolean };

  SET_FIRST_LAUNCH_STATUS: { status: boolean };
  TOGGLE_TEST_MODE: NoFields;
  SET_DEVICE_REGION: { region: string };
  SET_SIMPLIFIED_CAMERA: { enabled: boolean };
  DEV_VERIFIED: NoFields;
  ASKED_NOTIFICATION_PERMISSION: NoFields;

  SET_LANGUAGE_LOCALE: { locale: string };
  SET_CONTROLLED_LANGUAGE_LOCALE: { locale: string };

  LOCATION_PERMISSION_STATUS: { status: LocationPermission };

  CHANGE_ADMIN_TABS: { tabs: string[] };
  CHANGE_EMPLOYEE_TABS: { tabs: string[] };
  SET_DEFAULT_TABS: NoFields;
}

/** The device's last answer about the foreground location permission. */
export interface LocationPermission {
  granted: boolean;
  canAskAgain?: boolean;
  status?: string;
  /** "coarse" when only the approximate position was granted. */
  android?: { accuracy: string };
  /** "reduced" means the same on iPhones. */
  ios?: { accuracy: string };
}
