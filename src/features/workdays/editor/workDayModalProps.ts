import type { DialogFrame } from '@/components/dialogs/withFreshStart';
import type { WorkDay } from '@/domain/records/workDay';
import type { PressedClockOut } from '../provider/pressedClockOut';

export interface WorkDayModalProps extends DialogFrame {
  /** Without it a new work day is entered. */
  workDay?: WorkDay | null;
  /** Whose new work day it is; the signed-in user's without it. */
  userId?: string | null;
  /** The job that a new work day begins with. */
  jobId?: string;
  /** The day of a new work day, as "2024-03-05". */
  currentDate?: string;
  /** Its clock stands in the way of entered hours, and is not done with when it has stopped. */
  correctsClock?: boolean;
  /** A "Clock Out" of the work day that is still to be answered. */
  pressed?: PressedClockOut;
  /** Admins see their own name too. */
  alwaysShowUser?: boolean;
}
