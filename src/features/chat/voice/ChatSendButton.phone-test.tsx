import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { DeviceEventEmitter, PermissionsAndroid, Text } from 'react-native';
import { State } from 'react-native-gesture-handler';
import { getByGestureTestId } from 'react-native-gesture-handler/jest-utils';
import { Provider } from 'react-redux';
import { ToastProvider } from '@/components/feedback/toast';
import * as direction from '@/components/theme/direction';
import { VideoProvider } from '@/features/onboarding/player/VideoProvider';
import { useVideo } from '@/features/onboarding/views';
import { initTranslations } from '@/i18n';
import en from '@/i18n/tables/en.json';
import { testAudio } from '@/services/audio/testAudio';
import { createStore } from '@/store/createStore';
import { seenBy } from '@/store/selectors/seenBy';
import { AudioRecordingTrack } from './AudioRecordingTrack';
import { ChatSendButton } from './ChatSendButton';

jest.mock('expo-audio', () => jest.requireActual('@/services/audio/testAudio').expoAudio);
jest.mock('expo-file-system/legacy', () => jest.requireActual('@/services/audio/testAudio').fileSystem);
jest.mock('expo-intent-launcher', () => ({}));
jest.mock('expo-video', () => {
  const player = { status: 'loading', addListener: () => ({ remove() {} }) };
  return { VideoView: 'VideoView', useVideoPlayer: () => player };
});
jest.mock('expo-sharing', () => ({}));

const store = createStore(seenBy('ann'));
const sent = jest.fn();
const wait = (time = 0) => act(() => jest.advanceTimersByTimeAsync(time));

function Film() {
  const { startVideo } = useVideo();
  return <Text onPress={() => startVideo({ uri: 'https://files/film' })}>Film</Text>;
}

async function show({ allowed = true } = {}) {
  jest.spyOn(PermissionsAndroid, 'check').mockResolvedValue(allowed);
  render(
    <Provider store={store}>
      <ToastProvider>
        <VideoProvider>
          <Film />
          <ChatSendButton
            hasText={false}
            canRecord
            onSend={() => {}}
            onSendRecording={sent}
            onRecordingActiveChange={() => {}}
          />
        </VideoProvider>
      </ToastProvider>
    </Provider>,
  );
  await wait();
}

/** The library's own helper plays a whole gesture at once; here time passes while the finger is down. */
async function finger(name: string, event: object) {
  const { handlerTag } = getByGestureTestId('hold-to-record');
  act(() => void DeviceEventEmitter.emit(name, { handlerTag, ...event }));
  await wait();
}
const drag = (translationX: number, translationY: number) =>
  finger('onGestureHandlerEvent', { state: State.ACTIVE, translationX, translationY });
/** The library keeps its names for these to itself. */
const TOUCHES_CANCELLED = 4;

async function interrupt() {
  await finger('onGestureHandlerEvent', { state: State.ACTIVE, eventType: TOUCHES_CANCELLED });
  await finger('onGestureHandlerStateChange', { oldState: State.ACTIVE, state: State.CANCELLED });
}
const lift = () => finger('onGestureHandlerStateChange', { oldState: State.ACTIVE, state: State.END });
async function hold(time: number) {
  await finger('onGestureHandlerStateChange', { oldState: State.BEGAN, state: State.ACTIVE });
  await wait(time);
}
async function press(label: string) {
  fireEvent.press(screen.getByLabelText(label));
  await wait();
}

beforeAll(() => initTranslations({ en }, 'en'));
beforeEach(() => {
  jest.useFakeTimers();
  jest.clearAllMocks();
  testAudio.reset();
});
afterEach(async () => {
  await wait();
  jest.useRealTimers();
});

test('a hold records, and its release hands over the file with its time and levels', async () => {
  await show();
  await hold(500);
  await lift();
  const file = { type: 'audio', uri: 'cache/recording.m4a', storagePath: null, local: true };
  expect(sent.mock.calls).toEqual([
    [{ ...file, name: expect.any(String), ext: 'm4a', duration: '00:07', metering: '-28.-28' }],
  ]);
  expect(testAudio.isMicrophoneOpen).toBe(false);
});

test.each([
  ['before the microphone opens', 100, 0],
  ['before the first level', 300, 0],
  ['after a drag to the left', 500, -100],
])('a release %s sends nothing and leaves the microphone closed', async (_name, time, dx) => {
  await show();
  await hold(time);
  await drag(dx, 0);
  await lift();
  await wait(1000);
  expect(sent).not.toHaveBeenCalled();
  expect(testAudio.isMicrophoneOpen).toBe(false);
});

test('where text runs to the left, the button stands there and is dragged to the right to discard', async () => {
  jest.replaceProperty(direction, 'isRTL', true);
  await show();
  await hold(500);
  await drag(100, 0);
  await lift();
  expect(sent).not.toHaveBeenCalled();
  jest.restoreAllMocks();
});

test('an iPhone may call the end of a still hold a failure, and its message is sent all the same', async () => {
  await show();
  await hold(500);
  await finger('onGestureHandlerStateChange', { oldState: State.ACTIVE, state: State.CANCELLED });
  expect(sent).toHaveBeenCalledTimes(1);
});

test('a call that takes the finger away leaves the half message to the person', async () => {
  await show();
  await hold(500);
  await interrupt();
  expect(sent).not.toHaveBeenCalled();
  expect(testAudio.isMicrophoneOpen).toBe(false);
  await press('Record');
  await press('send');
  expect(sent).toHaveBeenCalledTimes(1);
});

test('hands-free it pauses and resumes, and adds nothing to what was played', async () => {
  await show();
  await hold(400);
  await drag(0, -70);
  await lift();
  await press('Pause');
  expect(testAudio.isMicrophoneOpen).toBe(false);
  await press('Record');
  expect(testAudio.isMicrophoneOpen).toBe(true);

  await press('Pause');
  await press('Play');
  // To go on would start a new file over the finished one.
  expect(screen.queryByLabelText('Record')).toBeNull();
  await press('send');
  expect(sent).toHaveBeenCalledTimes(1);
});

test('a film that opens ends the recording, which can still be sent, and the next recording closes the film', async () => {
  const isShown = () => screen.UNSAFE_queryAllByType('VideoView' as never).length > 0;
  await show();
  await hold(500);
  await drag(0, -70);
  await lift();
  fireEvent.press(screen.getByText('Film'));
  await wait(1000);
  expect([isShown(), testAudio.isMicrophoneOpen]).toEqual([true, false]);
  await press('send');
  expect(sent).toHaveBeenCalledTimes(1);

  await hold(100);
  expect([isShown(), testAudio.isMicrophoneOpen]).toEqual([false, false]);
  await hold(400);
  expect(testAudio.isMicrophoneOpen).toBe(true);
  await lift();
});

test('without the permission a hold only asks, and a message still plays', async () => {
  const ask = jest.spyOn(PermissionsAndroid, 'requestMultiple').mockRejectedValue(new Error('No activity'));
  await show({ allowed: false });
  await hold(500);
  await lift();
  screen.getByText('Microphone permissions denied');

  const recordingData = { uri: 'https://files/voice', name: 'abcdef', ext: 'm4a', metering: '-9', duration: '00:02' };
  render(<AudioRecordingTrack recordingData={recordingData} />);
  await press('Play');
  expect(testAudio.calls).toEqual(['play cache/abcdef-abcd.m4a']);
  expect(ask).toHaveBeenCalledTimes(1);
});
