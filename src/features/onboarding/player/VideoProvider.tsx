import { type ReactNode, Suspense, useMemo, useState } from 'react';
import { lazyView } from '@/components/hosts/lazyView';
import { type Video, VideoContext } from './videoContext';

const VideoPlayer = lazyView(() => import('./VideoPlayer'), 'VideoPlayer');

/** The app's one video player, over everything inside it. */
export function VideoProvider({ children }: { children: ReactNode }) {
  // Undefined until the first video; from then on the player stays, so that it can fade out.
  const [video, setVideo] = useState<Video | null>();
  const player = useMemo(
    () => ({
      startVideo: (next: Video) => setVideo(next),
      closeVideo: () => setVideo((current) => current && null),
    }),
    [],
  );
  return (
    <VideoContext value={player}>
      {children}
      <Suspense>{video !== undefined && <VideoPlayer video={video} onClose={player.closeVideo} />}</Suspense>
    </VideoContext>
  );
}
