import type { Client } from '@/domain/records/client';
import type { FileRecord } from '@/domain/records/file';
import type { Instruction } from '@/domain/records/instruction';
import type { Job } from '@/domain/records/job';
import type { TaskGroup, WorkDayTask } from '@/domain/records/task';
import type { Entries, Failure, NoFields } from './types';

interface JobUpdate {
  jobId: string;
  /** The changed fields. */
  update: Partial<Job>;
}

interface FolderChange {
  /** Id of the folder. */
  parent: string;
  files: FileRecord[];
}

export interface JobActions {
  JOBS_REQUEST: NoFields;
  /** By id. */
  JOBS_REQUEST_SUCCESS: { jobs: Record<string, Job> };
  JOBS_REQUEST_FAILURE: Failure;
  JOBS_ADD_REQUEST: { job: Job };
  JOBS_ADD_REQUEST_SUCCESS: { job: Job };
  JOBS_ADD_REQUEST_FAILURE: Failure;
  JOBS_UPDATE_REQUEST: JobUpdate;
  JOBS_UPDATE_REQUEST_SUCCESS: JobUpdate;
  JOBS_UPDATE_REQUEST_FAILURE: Failure;
  COMPLETE_JOB_NOTE: { note: Instruction };
  /** The job as written. */
  COMPLETE_JOB_NOTE_SUCCESS: { job: Job };
  COMPLETE_JOB_NOTE_FAILURE: Failure;
  LOAD_JOB_SUCCESS: { job: Job };
  /** A job was archived or restored. */
  ADD_JOB: { id: string; job: Job };
  DELETE_JOB: { id: string };

  /** By id. */
  CLIENTS_LOADED: { clients: Record<string, Client> };

  // `loaded` is false when the company was left, and nothing is known of the next one yet.
  WORK_DAY_TASKS_LOADING: NoFields;
  WORK_DAY_TASKS_LOADING_SUCCESS: { workDayTasks: Entries<WorkDayTask>; loaded?: boolean };
  WORK_DAY_TASKS_LOADING_ERROR: Failure;
  TASK_LISTS_LOADING: NoFields;
  TASK_LISTS_LOADING_SUCCESS: { taskGroups: Entries<TaskGroup>; loaded?: boolean };
  TASK_LISTS_LOADING_ERROR: Failure;

  ADD_FILES: FolderChange;
  ADD_FILES_SUCCESS: FolderChange;
  ADD_FILES_FAILURE: FolderChange & Failure;
  DELETE_FILES: FolderChange;
  DELETE_FILES_SUCCESS: FolderChange;
  DELETE_FILES_FAILURE: FolderChange & Failure;
  UPDATE_STORAGE_USED: { storageUsed: { bytes: number } };
}
