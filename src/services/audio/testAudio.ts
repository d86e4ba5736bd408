import type { AudioStatus } from 'expo-audio';

type StatusListener = (status: Partial<AudioStatus>) => void;

let preparation: (() => Promise<void>) | undefined;
let onStatus: StatusListener | undefined;

/** For tests: a phone's microphone and speaker, under the library that drives them. */
export const testAudio = {
  calls: [] as string[],
  loaded: [] as string[],
  isMicrophoneOpen: false,
  reset() {
    testAudio.calls = [];
    testAudio.loaded = [];
  },
  /** The next start of the recorder waits until the answer is called. */
  holdPreparation(): () => void {
    let ready = () => {};
    const held = new Promise<void>((resolve) => (ready = resolve));
    preparation = () => held;
    return ready;
  },
  failPreparation() {
    preparation = () => Promise.reject(new Error('The microphone is in use'));
  },
  reportPlayback: (status: Partial<AudioStatus>) => onStatus?.(status),
  settle: () => new Promise((resolve) => setTimeout(resolve)),
};

function microphone(call: string, isOpen: boolean): void {
  testAudio.calls.push(call);
  testAudio.isMicrophoneOpen = isOpen;
}

class AudioRecorder {
  uri = 'cache/running.m4a';
  async prepareToRecordAsync() {
    const next = preparation;
    preparation = undefined;
    await next?.();
  }
  record = () => microphone('record', true);
  pause = () => microphone('pause', false);
  stop = async () => microphone('stop', false);
  getStatus = () => ({ isRecording: testAudio.isMicrophoneOpen, durationMillis: 7400, metering: -27.6 });
}

export const expoAudio = {
  AudioModule: { AudioRecorder },
  setAudioModeAsync: async () => {},
  createAudioPlayer: () => ({
    replace: ({ uri }: { uri: string }) => testAudio.loaded.push(uri),
    play: () => testAudio.calls.push(`play ${testAudio.loaded.at(-1)}`),
    pause() {},
    addListener(_event: string, listener: StatusListener) {
      onStatus = listener;
      return { remove: () => (onStatus = undefined) };
    },
  }),
};

export const fileSystem = {
  cacheDirectory: 'cache/',
  deleteAsync: async () => {},
  moveAsync: async ({ to }: { to: string }) => testAudio.calls.push(`keep ${to}`),
  getInfoAsync: async () => ({ exists: true }),
};
