export const recordingExt = 'm4a';

/** Times are milliseconds. */
export interface RecordProgress {
  position: number;
  /** Decibels, 0 or below. */
  level?: number;
}

/** The position equals the duration at the end, and only there. */
export interface PlayProgress {
  position: number;
  duration: number;
}

export interface Controls {
  pause: () => void;
  resume: () => void | Promise<void>;
  /** Ends the reports too. */
  stop: () => void | Promise<void>;
}

/** The device's microphone and speaker. */
export interface RecorderPlayer {
  recorder: Controls & {
    /** Answers where the file will lie once the recording is stopped. */
    start: (onProgress: (progress: RecordProgress) => void) => Promise<string>;
  };
  player: Controls & {
    /** Plays the last recording unless given a path. Does not wait for the file: one that cannot be read is an error later. */
    start: (
      path: string | undefined,
      onProgress: (progress: PlayProgress) => void,
      onError: () => void,
    ) => Promise<void>;
    seek: (position: number) => Promise<void>;
  };
}
