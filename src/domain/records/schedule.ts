import type { Instruction } from './instruction';

/** A planned shift on one day or on week days over a range. Days are "YYYY-MM-DD". */
export interface Schedule {
  id: string;
  startDate: string;
  endDate: string;
  /** 0 Sunday, ascending. */
  weekDays: number[];
  repeating: boolean;
  /** Date-time text of which only the local hour and minute matter. */
  startTime: string;
  endTime?: string | null;
  /** 8:30 is 8.5; orders a day's list. */
  startHourMin: number;
  endHourMin?: number | null;
  /** "" without a job. */
  jobId: string;
  address: string;
  instructions?: Instruction[] | null;
  employeeIds: string[];
  /** The job's notes show as further tasks. */
  showJobNotes?: boolean;
  /** Who saved it, or marked an instruction, last. */
  submittedBy?: string;
  updatedAt?: number;
  /** The version of which the last edit was made; at first that of the schedule from which this one was split off. */
  basedOn?: number | null;
  /** Days taken out. */
  deletedDates?: string[] | null;
  /** Overrides by day. */
  changes?: Record<string, Partial<Schedule>> | null;
  /** Day from which the last edit or mark was made. */
  lastEditedDate?: string | null;
  /** Id of the instruction marked done last, and when. */
  lastCompletedInstruction?: string | null;
  instructionsCompletedAt?: number | null;
  /** The schedule from which this one was split off. */
  splitFrom?: string;
}
