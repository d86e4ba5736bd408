import type { Company } from '@/domain/records/company';
import type { Job } from '@/domain/records/job';
import type { Employee } from '@/domain/records/people';
import type { WorkDay } from '@/domain/records/workDay';

/** Keep the handlers stable, so that one clock-in re-renders one row. */
export interface WorkDayItemProps {
  workDay: WorkDay;
  employee?: Employee;
  job?: Job | null;
  company: Company;
  activeUser: { id?: string | null };
  isAdmin: boolean;
  hasJobAccess: boolean;
  openOptionsModal: (workDay: WorkDay) => void;
  openNotesModal: (workDay: WorkDay) => void;
  onWorkDayTasksPress: (workDay: WorkDay) => void;
  /** Without it the job's button is inert. */
  onJobPress?: (job: Job, workDay: WorkDay) => void;
  hideJob?: boolean;
  firstItem?: boolean;
  lastItem?: boolean;
  hideLastBorder?: boolean;
  /** Flashes the row once. */
  highlight?: boolean;
}
