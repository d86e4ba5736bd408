import { createContext, use } from 'react';

export interface Video {
  uri: string;
  /** A picture that shows until the video does. */
  poster?: string;
}

export const VideoContext = createContext({ startVideo: (_video: Video) => {}, closeVideo: () => {} });

export const useVideo = () => use(VideoContext);
