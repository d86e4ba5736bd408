/** Two stops for a sheet that snaps, else the whole height; shares of the host's height. */
export function sheetSnapPoints(isSnapping: boolean, height: number, topInset: number): string[] {
  if (!isSnapping) return ['100%'];
  return [height / 1.4, height - topInset].map((stop) => `${(stop / height) * 100}%`);
}

/** Past this it counts as closed: nine tenths of the way down from the first stop. */
const CLOSED_BELOW = -0.9;

/**
 * Whether a sheet counts as open (1) or closed (0) after it moved. The index is -1 while closed, 0 at the first stop
 * and 1 at the second.
 */
export function sheetOpenFlag(flag: number, index: number, previous: number | null): number {
  'worklet';
  if (previous === null) return flag;
  if (index > previous) return 1;
  return index < previous && index < CLOSED_BELOW ? 0 : flag;
}

interface Closing {
  enablePanDownToClose: boolean;
  tapToDismiss: boolean;
  /** Nobody would hear that the sheet has closed. */
  onRequestClose?: () => void;
}

/** Which ways the user has to close a sheet by touch. */
export function sheetClosing({ enablePanDownToClose, tapToDismiss, onRequestClose }: Closing) {
  const byDrag = enablePanDownToClose && onRequestClose !== undefined;
  return { byDrag, byTap: byDrag && tapToDismiss };
}
