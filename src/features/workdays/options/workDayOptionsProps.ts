import type { Job } from '@/domain/records/job';
import type { Employee } from '@/domain/records/people';
import type { WorkDay } from '@/domain/records/workDay';

/** What a screen gives to a list that `withWorkDayOptions` wraps. */
export interface WorkDayOptionsProps {
  onEdit?: (workDay: WorkDay) => void;
  onUserPress?: (employee: Employee, workDay: WorkDay) => void;
  onJobPress?: (job: Job, workDay: WorkDay) => void;
  showPaid?: boolean;
}

/** What the list gets besides its own props. These never change, so rows may be memoised on them. */
export interface WorkDayOptionsOpeners {
  /** `workDays` are what the list shows of the day. */
  openOptionsModal: (workDay: WorkDay, workDays?: readonly WorkDay[]) => void;
  openNotesModal: (workDay: WorkDay) => void;
  onWorkDayTasksPress: (workDay: WorkDay) => void;
}
