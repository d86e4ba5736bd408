import type { Instruction } from './instruction';
import type { WageModifierType } from './laborRate';

/** A kind of work that a company times within work days. */
export interface WorkDayTask {
  id: string;
  title: string;
  description: string;
  color: string;
  billable: boolean;
  /** Decimal text, "" when not billable. */
  billableRate: string;
  /** "fixed" when missing. */
  billableRateModifierType?: WageModifierType;
  /** Time on the task is paid at a changed rate. */
  modifiesBaseWage: boolean;
  /** Decimal text. */
  baseWageModifierValue: string;
  baseWageModifierType: WageModifierType;
  /** Deleted tasks stay, so that history and reports still find them. */
  deleted?: boolean;
}

/** Tasks and instructions that a job can take over in one step. */
export interface TaskGroup {
  id: string;
  title: string;
  tasks: string[];
  instructions: Instruction[];
}

/** One finished run of a task. */
export interface TaskHistoryEntry {
  id: string;
  taskId: string;
  /** Milliseconds. */
  duration: number;
  /** Date-time text, "" when only a duration was entered. */
  startTime: string;
  endTime: string;
  /** The clock on which it ran, where typed hours stand for all of that. */
  clock?: string;
}

/** The running task of a work day. */
export interface ActiveTask {
  /** Id of the `WorkDayTask`. */
  id: string;
  /** Milliseconds counted before `timerStart`. */
  duration: number;
  /** Null while the task waits for the clock-in or for the end of a break. */
  timerStart?: string | null;
  startTime: string;
  endTime?: null;
}
