import { PermissionsAndroid, Platform } from 'react-native';
import { SharedAudioRecording } from './SharedAudioRecording';
import { testAudio } from './testAudio';

jest.mock('expo-audio', () => jest.requireActual('./testAudio').expoAudio);
jest.mock('expo-file-system/legacy', () => jest.requireActual('./testAudio').fileSystem);

function client() {
  const audio = new SharedAudioRecording();
  const heard: string[] = [];
  audio.addEventListener(({ type }) => heard.push(type));
  return { audio, heard };
}

beforeEach(() => testAudio.reset());
afterEach(async () => {
  await Promise.all([SharedAudioRecording.stopRecording(), SharedAudioRecording.stopPlaying()]);
  jest.restoreAllMocks();
});

test.each([
  ['a stop', () => SharedAudioRecording.stopRecording()],
  ['the end of its owner', (audio: SharedAudioRecording) => audio.destroy()],
  ['a pause', (audio: SharedAudioRecording) => audio.pauseRecording()],
  ['a playback', () => client().audio.startPlaying('other')],
])('%s while the recorder is still starting does not leave the microphone open', async (_name, interrupt) => {
  const { audio } = client();
  const ready = testAudio.holdPreparation();
  const started = audio.startRecording();
  await testAudio.settle();
  void interrupt(audio);
  await testAudio.settle();
  ready();
  await started;
  await testAudio.settle();
  expect(testAudio.calls).toContain('record');
  expect(testAudio.isMicrophoneOpen).toBe(false);
});

test('whoever starts stops the one before, and nobody else can pause or end them', async () => {
  const [a, b] = [client(), client()];
  await a.audio.startPlaying('first');
  await b.audio.startRecording();
  await a.audio.pauseRecording();
  await SharedAudioRecording.stopPlaying();
  a.audio.destroy();
  await testAudio.settle();
  expect(testAudio.isMicrophoneOpen).toBe(true);

  await b.audio.pauseRecording();
  expect(await b.audio.startRecording()).toBeNull();
  await b.audio.startPlaying();
  expect([a.heard, b.heard]).toEqual([['play_end'], ['record_end']]);
  expect(testAudio.calls.slice(-4)).toEqual(['record', 'stop', 'keep cache/recording.m4a', 'play cache/recording.m4a']);
});

test('a playback that has ended starts from its beginning, a paused one goes on', async () => {
  const { audio, heard } = client();
  await audio.startPlaying('voice');
  await audio.pausePlaying();
  await audio.startPlaying('voice');
  expect(testAudio.loaded).toEqual(['voice']);
  testAudio.reportPlayback({ currentTime: 1.98, duration: 2, didJustFinish: true });
  await audio.startPlaying('voice');
  expect(testAudio.loaded).toEqual(['voice', 'voice']);
  expect(heard).toEqual(['play_update']);
});

test('failures are told, and the next start works', async () => {
  const { audio, heard } = client();
  testAudio.failPreparation();
  expect(await audio.startRecording()).toBeUndefined();
  await audio.startPlaying('broken');
  testAudio.reportPlayback({ error: 'No such file' });
  await testAudio.settle();
  expect(heard).toEqual(['record_failed', 'record_end', 'play_failed', 'play_end']);
  expect(await audio.startRecording()).toBe('cache/recording.m4a');
});

test.each([
  [32, false],
  [33, true],
])('on Android %i the microphone without the storage is enough: %s', async (level, allowed) => {
  jest.spyOn(Platform, 'Version', 'get').mockReturnValue(level);
  jest.spyOn(PermissionsAndroid, 'check').mockImplementation(async (name) => name.endsWith('RECORD_AUDIO'));
  expect(await SharedAudioRecording.checkPermissions()).toBe(allowed);
});
