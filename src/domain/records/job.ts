import type { PrivacyLevels } from '../constants';
import type { Instruction } from './instruction';

/**
 * A piece of work that time is tracked against. Empty lists are not stored. A new field begins in `createNewJob`, is edited in
 * `AddJobModal`, and needs its line in `backend/rules/planRules.ts`: the server refuses any other.
 */
export interface Job {
  id: string;
  name: string;
  /** Id of the `Client`, "" for none. */
  client: string;
  description: string;
  address: string;
  archived: boolean;
  /** 0 in a job that was never saved. */
  createdAt: number;
  notes?: Instruction[];
  /** Employees assigned to the job. */
  accessList?: string[];
  /** Free notes; absent for members who may not see them. */
  details?: string;
  /** Tasks that may be timed on the job. */
  tasks?: string[];
  /** The `TaskGroup` copied into the job last. */
  taskGroup?: string | null;
  /** Who sees `details`; "public" when missing. */
  privacyLevels?: { notes?: PrivacyLevels };
  /** Who last changed a note's completion. */
  submittedBy?: string;
  notesCompletedAt?: number;
  /** Id of the note marked complete last. */
  lastNoteCompleted?: string;
  tag?: { name: string; color: string };
}
