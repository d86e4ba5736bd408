import { settings } from '@/settings';

/** Without a media host nothing offers a video. */
export const hasTutorialVideos = (): boolean => Boolean(settings.MEDIA_URL);

/** The address of a video or poster; empty without a media host. */
export const walkthroughUrl = (file: string): string =>
  settings.MEDIA_URL && `${settings.MEDIA_URL}/walkthrough-videos/${file}`;
