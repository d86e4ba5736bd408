import { setAudioModeAsync } from 'expo-audio';
import { addOrientationChangeListener, Orientation } from 'expo-screen-orientation';
import type { VideoView } from 'expo-video';
import { type RefObject, useEffect } from 'react';
import { SharedAudioRecording } from '@/services/audio/SharedAudioRecording';
import { setDefaultDeviceOrientation, unlockDeviceOrientation } from '@/services/device/orientation';

/** What a phone does for a video: sound despite the silent switch, and the whole screen when it is turned. */
export function useDevicePlayback(view: RefObject<VideoView | null>, minimized: boolean): void {
  useEffect(() => {
    void takeSound().catch(ignore);
    const turns = addOrientationChangeListener(({ orientationInfo: { orientation } }) => {
      const isLying = orientation === Orientation.LANDSCAPE_LEFT || orientation === Orientation.LANDSCAPE_RIGHT;
      if (isLying) view.current?.enterFullscreen().catch(ignore);
    });
    return () => turns.remove();
  }, [view]);

  useEffect(() => {
    if (minimized) return;
    unlockDeviceOrientation().catch(ignore);
    return () => void setDefaultDeviceOrientation().catch(ignore);
  }, [minimized]);
}

/** An iPhone would cut a running recording off: it ends as by its own button, and can still be sent. */
async function takeSound(): Promise<void> {
  await SharedAudioRecording.stopRecording();
  await setAudioModeAsync({
    allowsRecording: false,
    playsInSilentMode: true,
    shouldPlayInBackground: false,
    interruptionMode: 'doNotMix',
  });
}

/** The video plays all the same. */
function ignore(): void {}
