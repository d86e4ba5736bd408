import { playablePath } from '@/services/audio/playablePath';
import { recordingExt } from '@/services/audio/recorderPlayerTypes';
import { type AudioEvent, SharedAudioRecording } from '@/services/audio/SharedAudioRecording';
import { initialTrack, type RecordingData, trackChange, type TrackState } from './trackState';

export interface FinishedRecording {
  recordFile: string;
  recordTime: string;
  metering: string;
  ext: string;
}

export type TrackEvent = AudioEvent | { type: 'download_failed' };
export type Track = ReturnType<typeof createTrack>;

/** One recording and its client of the shared recorder. The state is read between renders too, so it lives here. */
export function createTrack(data: RecordingData | undefined, onChange: (state: TrackState) => void) {
  const client = new SharedAudioRecording();
  let state = initialTrack(data);
  let downloadedFilePath: string | undefined;
  let onEvent: ((event: TrackEvent) => void) | undefined;
  const update = (change: Partial<TrackState>) => onChange((state = { ...state, ...change }));

  async function download(recording: RecordingData): Promise<void> {
    update({ playbackLoading: true });
    try {
      downloadedFilePath = await playablePath(recording);
    } catch {
      onEvent?.({ type: 'download_failed' });
    }
    update({ playbackLoading: false });
  }

  return {
    /** Answers with the function that lets go of microphone and speaker. */
    connect(listener: (event: TrackEvent) => void): () => void {
      onEvent = listener;
      client.addEventListener((event) => {
        update(trackChange(state, event));
        listener(event);
      });
      return () => {
        onEvent = undefined;
        client.destroy();
      };
    },

    /** Starts or resumes. */
    async onStartRecord(): Promise<void> {
      update({ recording: true });
      const recordFile = await client.startRecording();
      if (recordFile) update({ recordFile });
    },

    async onPauseRecord(): Promise<void> {
      await client.pauseRecording();
      update({ recording: false });
    },

    /** Stops and empties the track. */
    async cancelRecording(): Promise<void> {
      await Promise.all([SharedAudioRecording.stopRecording(), SharedAudioRecording.stopPlaying()]);
      update(initialTrack(data));
    },

    /** Finishes the file. */
    async getRecording(): Promise<FinishedRecording | undefined> {
      const { recordFile, recordTime, metering } = state;
      if (!recordFile) return undefined;
      await SharedAudioRecording.stopRecording();
      return { recordFile, recordTime, metering, ext: recordingExt };
    },

    async onStartPlay(): Promise<void> {
      if (data && !downloadedFilePath) await download(data);
      // A track that went away during its download would play where nobody can stop it.
      if (!onEvent || (data && !downloadedFilePath)) return;
      update({ recording: false, playbackStarted: true, playbackPaused: false });
      await client.startPlaying(downloadedFilePath);
    },

    async onPausePlay(): Promise<void> {
      await client.pausePlaying();
      update({ playbackPaused: true });
    },

    handleSeek(position: number): void {
      if (!state.playbackStarted) return;
      update({ position });
      SharedAudioRecording.getPlayer()
        .player.seek(position)
        .catch(() => undefined);
    },
  };
}
