import type { RecorderPlayer } from './recorderPlayerTypes';

export const createRecorderPlayer = (): RecorderPlayer => ({ recorder, player: createPlayer() });

const idle = () => {};

const recorder: RecorderPlayer['recorder'] = {
  start: () => Promise.reject(new Error('Voice messages are recorded on phones only')),
  pause: idle,
  resume: idle,
  stop: idle,
};

function createPlayer(): RecorderPlayer['player'] {
  const audio = new Audio();
  let reports = new AbortController();
  // A file that cannot be played is told by the error event, and a pause while it loads is none.
  const play = () => void audio.play().catch(idle);
  return {
    async start(path, onProgress, onError) {
      reports.abort();
      reports = new AbortController();
      const report = () => {
        const duration = Math.round(audio.duration * 1000);
        if (!Number.isFinite(duration)) return;
        const position = audio.ended ? duration : Math.min(Math.round(audio.currentTime * 1000), duration - 1);
        onProgress({ position, duration });
      };
      audio.addEventListener('timeupdate', report, { signal: reports.signal });
      audio.addEventListener('error', onError, { signal: reports.signal });
      audio.src = path ?? '';
      play();
    },
    pause: () => audio.pause(),
    resume: play,
    seek: async (position) => void (audio.currentTime = position / 1000),
    stop() {
      reports.abort();
      audio.pause();
    },
  };
}
