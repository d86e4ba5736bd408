import { useEffect, useState } from 'react';

interface UploadSnapshot {
  bytesTransferred?: number;
  totalBytes?: number;
}

/** What is read of an upload that runs. */
export interface RunningUpload {
  /** Returns what ends the listening. */
  on(event: 'state_changed', listener: (snapshot: UploadSnapshot) => unknown): () => unknown;
}

/** How much of a file is sent, in percent; 0 until that is known. */
export function sentPercent({ bytesTransferred, totalBytes }: UploadSnapshot): number {
  const percent = (Number(bytesTransferred) / Number(totalBytes)) * 100;
  return Number.isFinite(percent) ? percent : 0;
}

const none: readonly RunningUpload[] = [];

/** The average progress of uploads in percent: each weighs the same whatever its size. */
export function useUploadProgress(tasks: readonly RunningUpload[] = none): number {
  const [sent, setSent] = useState<ReadonlyMap<RunningUpload, number>>(new Map());
  useEffect(() => {
    const stops = tasks.map((task) =>
      task.on('state_changed', (snapshot) => setSent((current) => new Map(current).set(task, sentPercent(snapshot)))),
    );
    return () => {
      stops.forEach((stop) => stop());
      setSent(new Map());
    };
  }, [tasks]);
  return tasks.reduce((sum, task) => sum + (sent.get(task) ?? 0), 0) / (tasks.length || 1);
}
