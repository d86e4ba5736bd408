import type { DeviceInfo } from '@/domain/records/workDay';

// In this order: each browser and system also claims to be those after it.
const BROWSERS = Object.entries({ Edge: /Edg/, Firefox: /Firefox|FxiOS/, Chrome: /Chrome|CriOS/, Safari: /Safari/ });
const SYSTEMS = ['Android', 'iPhone', 'iPad', 'Windows', 'Mac', 'Linux'];

/** The browser and its system, for the edit history. */
export function getDeviceInfo(): DeviceInfo | null {
  const { userAgent } = navigator;
  const brand = BROWSERS.find(([, pattern]) => pattern.test(userAgent))?.[0];
  const model = SYSTEMS.find((name) => userAgent.includes(name));
  return brand && model ? { id: 'web', brand, model } : null;
}
