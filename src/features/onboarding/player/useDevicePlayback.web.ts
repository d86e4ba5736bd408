/** Browsers see to sound and orientation themselves. */
export function useDevicePlayback(_view: unknown, _minimized: boolean): void {}
