import {
  AudioModule,
  AudioQuality,
  type AudioPlayer,
  type AudioRecorder,
  createAudioPlayer,
  IOSOutputFormat,
  setAudioModeAsync,
} from 'expo-audio';
import { cacheDirectory, deleteAsync, moveAsync } from 'expo-file-system/legacy';
import { Platform } from 'react-native';
import { type RecorderPlayer, recordingExt } from './recorderPlayerTypes';

const REPORT_INTERVAL = 100;

export const createRecorderPlayer = (): RecorderPlayer => ({ recorder: createRecorder(), player: createPlayer() });

const recordingFile = () => `${cacheDirectory}recording.${recordingExt}`;

/** Flat, as the native class takes them. */
const recordingSettings = () => ({
  extension: `.${recordingExt}`,
  numberOfChannels: 1,
  isMeteringEnabled: true,
  ...(Platform.OS === 'ios'
    ? { sampleRate: 8000, bitRate: 16_000, outputFormat: IOSOutputFormat.MPEG4AAC, audioQuality: AudioQuality.HIGH }
    : { sampleRate: 12_000, bitRate: 24_000, outputFormat: 'mpeg4', audioEncoder: 'aac' }),
});

/** While recording is allowed, iOS plays through the earpiece. */
const setMode = (allowsRecording: boolean) =>
  setAudioModeAsync({ allowsRecording, playsInSilentMode: true, interruptionMode: 'doNotMix' });

function createRecorder(): RecorderPlayer['recorder'] {
  let recorder: AudioRecorder | undefined;
  let reports: ReturnType<typeof setInterval> | undefined;
  let isPaused = false;
  return {
    async start(onProgress) {
      isPaused = false;
      // Else a recording that cannot be finished would leave the previous one to be sent.
      await deleteAsync(recordingFile(), { idempotent: true });
      await setMode(true);
      const running = (recorder ??= new AudioModule.AudioRecorder(recordingSettings()));
      await running.prepareToRecordAsync();
      running.record();
      reports = setInterval(() => {
        const { isRecording, durationMillis, metering } = running.getStatus();
        // When the app comes back, the library goes on with every recording, also with those that the person has paused.
        if (isRecording && isPaused) running.pause();
        else if (isRecording) onProgress({ position: durationMillis, level: metering });
      }, REPORT_INTERVAL);
      return recordingFile();
    },
    pause() {
      isPaused = true;
      recorder?.pause();
    },
    resume() {
      isPaused = false;
      recorder?.record();
    },
    async stop() {
      clearInterval(reports);
      const from = recorder?.uri;
      await recorder?.stop();
      if (from) await moveAsync({ from, to: recordingFile() });
      await setMode(false);
    },
  };
}

function createPlayer(): RecorderPlayer['player'] {
  let player: AudioPlayer | undefined;
  let reports: { remove: () => void } | undefined;
  return {
    async start(path, onProgress, onError) {
      await setMode(false);
      reports?.remove();
      // An iPhone would switch the sound off shortly after each pause, also for a recording or a film that began since.
      player ??= createAudioPlayer(null, { updateInterval: REPORT_INTERVAL, keepAudioSessionActive: true });
      reports = player.addListener('playbackStatusUpdate', (status) => {
        const duration = Math.round(status.duration * 1000);
        const position = Math.min(Math.round(status.currentTime * 1000), duration - 1);
        if (status.error) onError();
        else if (duration > 0) onProgress({ position: status.didJustFinish ? duration : position, duration });
        if (status.didJustFinish) reports?.remove();
      });
      player.replace({ uri: path ?? recordingFile() });
      player.play();
    },
    pause: () => player?.pause(),
    resume: () => player?.play(),
    seek: async (position) => player?.seekTo(position / 1000),
    stop() {
      reports?.remove();
      player?.pause();
    },
  };
}
