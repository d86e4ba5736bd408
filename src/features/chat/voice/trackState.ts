import type { ChatRecording } from '@/domain/records/chat';
import type { AudioEvent } from '@/services/audio/SharedAudioRecording';
import { appendLevel, timeText } from './metering';

export type RecordingData = Pick<ChatRecording, 'uri' | 'local' | 'name' | 'ext' | 'metering' | 'duration'>;

export interface TrackState {
  /** The live bars show, not the player. */
  recording: boolean;
  recordFile?: string;
  recordTime: string;
  metering: string;
  /** Of the playback, in milliseconds; both 0 while nothing plays. */
  position: number;
  duration: number;
  playbackStarted: boolean;
  playbackPaused: boolean;
  playbackLoading: boolean;
}

const notPlaying = { position: 0, duration: 0, playbackStarted: false, playbackPaused: true, playbackLoading: false };

/** A message's track is a player from the start; the composer's is an empty recorder. */
export const initialTrack = (data?: RecordingData): TrackState => ({
  ...notPlaying,
  recording: !data,
  recordFile: undefined,
  recordTime: data?.duration ?? timeText(0),
  metering: data?.metering ?? '',
});

export function trackChange(state: TrackState, event: AudioEvent): Partial<TrackState> {
  switch (event.type) {
    case 'record_update':
      return {
        recordTime: timeText(event.position),
        metering: event.level === undefined ? state.metering : appendLevel(state.metering, event.level),
      };
    case 'record_end':
      return { recording: false };
    case 'play_update': {
      const { position, duration } = event;
      return position === duration
        ? { position, duration, playbackStarted: false, playbackPaused: true }
        : { position, duration };
    }
    case 'play_end':
      return notPlaying;
    default:
      return {};
  }
}
