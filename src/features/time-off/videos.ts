import { walkthroughUrl } from '@/features/onboarding';

/** Empty when there is no place for videos. */
const video = (name: string) => walkthroughUrl(`time-off-${name}.mp4`);

/** What the time-off screens explain. */
export const TimeOffVideos = {
  POLICIES: video('policies'),
  REQUESTS_ADMIN: video('requests-admin'),
  REQUESTS_EMPLOYEE: video('requests-employee'),
  BALANCES_ADMIN: video('balances-admin'),
  BALANCES_EMPLOYEE: video('balances-employee'),
  TIMELINE: video('timeline'),
};
