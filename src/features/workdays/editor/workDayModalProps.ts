import type { WorkDay } from '@/domain/records/workDay';

export interface WorkDayModalProps {
  visible: boolean;
  onRequestClose: () => void;
  /** Without it a new work day is entered. */
  workDay?: WorkDay | null;
  /** Whose new work day it is; the signed-in user's without it. */
  userId?: string | null;
  /** The day of a new work day, as "2024-03-05". */
  currentDate?: string;
  /** Admins see their own name too. */
  alwaysShowUser?: boolean;
  /** False while the host screen is out of focus: the editor then ignores how saves end. */
  isActive?: boolean;
}
