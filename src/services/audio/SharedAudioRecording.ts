import { generateUid } from '@/domain/utils/ids';
import { createQueue } from '@/domain/utils/queue';
import { askForMicrophone, hasMicrophone } from '../device/microphone';
import { notify } from '../reporting/notify';
import { type Activity, type AudioRequest, type Owner, planSteps } from './ownership';
import { createRecorderPlayer } from './recorderPlayer';
import type { Controls, PlayProgress, RecorderPlayer, RecordProgress } from './recorderPlayerTypes';

export const SharedAudioRecordingEvents = {
  RECORD_UPDATE: 'record_update',
  RECORD_END: 'record_end',
  RECORD_FAILED: 'record_failed',
  PLAY_UPDATE: 'play_update',
  PLAY_END: 'play_end',
  PLAY_FAILED: 'play_failed',
} as const;

const Events = SharedAudioRecordingEvents;

export type AudioEvent =
  | ({ type: typeof Events.RECORD_UPDATE } & RecordProgress)
  | ({ type: typeof Events.PLAY_UPDATE } & PlayProgress)
  | { type: (typeof Events)['RECORD_END' | 'RECORD_FAILED' | 'PLAY_END' | 'PLAY_FAILED'] };

const eventListeners = new Map<string, (event: AudioEvent) => void>();
let device: RecorderPlayer | undefined;
let owner: Owner | undefined;
const queue = createQueue();

/** A client of the app's one recorder and player. Whoever starts stops the one before, which hears of it. */
export class SharedAudioRecording {
  /** Unknown until it was checked. */
  static hasPermissions?: boolean;

  readonly id = generateUid();

  /** Asks nobody. */
  static checkPermissions = () => notePermissions(hasMicrophone);
  static requestPermissions = () => notePermissions(askForMicrophone);

  static getPlayer = (): RecorderPlayer => (device ??= createRecorderPlayer());

  static stopRecording = () => control({ type: 'stop', activity: 'recording' });
  static stopPlaying = () => control({ type: 'stop', activity: 'playing' });

  addEventListener(listener: (event: AudioEvent) => void): void {
    eventListeners.set(this.id, listener);
  }

  /** Answers with the file's address, with null when a paused recording goes on, and with nothing after a failure. */
  startRecording(): Promise<string | null | undefined> {
    return start({ client: this.id, activity: 'recording' }, ({ recorder }) =>
      recorder.start((progress) => tell(this.id, { type: Events.RECORD_UPDATE, ...progress })),
    );
  }

  /** Plays the last recording unless given a path. */
  async startPlaying(path?: string): Promise<void> {
    const me: Owner = { client: this.id, activity: 'playing' };
    const onProgress = (progress: PlayProgress) => {
      if (owner === me && progress.position === progress.duration) owner = undefined;
      tell(this.id, { type: Events.PLAY_UPDATE, ...progress });
    };
    const onError = () => void inTurn(async () => owner === me && fail(me));
    await start(me, ({ player }) => player.start(path, onProgress, onError));
  }

  pauseRecording = () => control({ type: 'pause', client: this.id, activity: 'recording' });
  pausePlaying = () => control({ type: 'pause', client: this.id, activity: 'playing' });

  destroy(): void {
    eventListeners.delete(this.id);
    void control({ type: 'stop', client: this.id });
  }
}

/** One thing at a time: a stop that overtook its start would leave the microphone open. */
const inTurn = <Result>(work: () => Promise<Result>): Promise<Result> => queue('device', work);

function start<Result>(me: Owner, begin: (device: RecorderPlayer) => Promise<Result>) {
  return inTurn(async () => {
    try {
      const steps = planSteps(owner, { type: 'start', ...me });
      if (steps.includes('resume')) {
        await controlsOf(me.activity).resume();
        return null;
      }
      if (steps.includes('stop')) await stop();
      owner = me;
      return await begin(SharedAudioRecording.getPlayer());
    } catch {
      await fail(me);
      return undefined;
    }
  });
}

const control = (request: AudioRequest): Promise<void> =>
  inTurn(async () => {
    const [step] = planSteps(owner, request);
    if (step === 'stop') await stop();
    else if (step === 'pause' && owner) controlsOf(owner.activity).pause();
  }).catch(ignore);

async function stop(): Promise<void> {
  if (!owner) return;
  const { client, activity } = owner;
  owner = undefined;
  tell(client, { type: activity === 'recording' ? Events.RECORD_END : Events.PLAY_END });
  try {
    await controlsOf(activity).stop();
  } catch {
    // What never began cannot be stopped.
  }
}

async function fail({ client, activity }: Owner): Promise<void> {
  tell(client, { type: activity === 'recording' ? Events.RECORD_FAILED : Events.PLAY_FAILED });
  await stop();
  notify(activity === 'recording' ? 'record failed' : 'playback failed');
}

function controlsOf(activity: Activity): Controls {
  const { recorder, player } = SharedAudioRecording.getPlayer();
  return activity === 'recording' ? recorder : player;
}

const tell = (client: string, event: AudioEvent) => eventListeners.get(client)?.(event);

async function notePermissions(ask: () => Promise<boolean>): Promise<boolean> {
  SharedAudioRecording.hasPermissions = await ask().catch(() => SharedAudioRecording.hasPermissions);
  return SharedAudioRecording.hasPermissions === true;
}

function ignore(): void {}
