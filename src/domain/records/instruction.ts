/** One entry of a to-do or note list of a job, schedule, task group or work day. */
export interface Instruction {
  /** Also the id of the entry's task chat. */
  id: string;
  text: string;
  /** Older records hold a single image. */
  media?: InstructionMedia | InstructionMedia[] | null;
  assignedEmployees?: string[];
  isMarked?: boolean;
  /** Who set the mark. */
  completedBy?: string | null;
  /** Number of messages in the entry's task chat. */
  replies?: number;
}

export interface InstructionMedia {
  id: string;
  /** Download address; older records may hold a storage path. */
  uri: string;
  width: number;
  height: number;
  type: 'image';
}
