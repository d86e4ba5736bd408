/** What the rules need to know of the device and the build. */
export interface Platform {
  os: 'ios' | 'android' | 'web';
  /** Android's API level. */
  version?: number;
  /** The interface runs right to left; a change shows after a restart. */
  isRTL: boolean;
  /** The same for one installation; not asked in the browser. */
  uniqueId: () => Promise<string>;
  /** Fetches an image into the cache. */
  prefetchImage: (url: string) => Promise<unknown>;
}

const FOCUS_DELAY = 100;

/** The device checks of the app, made once for the platform it runs on. */
export function makeDeviceChecks(platform: Platform) {
  return {
    isRTL: platform.isRTL,

    /** Push tokens are stored under it. */
    getDeviceId: async (): Promise<string> => (platform.os === 'web' ? 'web' : platform.uniqueId()),

    /** Asks for other permissions from there on. */
    atLeastAndroid13: (): boolean => platform.os === 'android' && (platform.version ?? 0) >= 33,

    /** The day lists show their filters inside the header only in a wide browser window. */
    showInlineFilter: (isWide: boolean): boolean => platform.os === 'web' && isWide,

    /** Android ignores a focus that comes while a sheet opens. */
    androidDelayedFocus(focus?: (() => void) | null): void {
      if (platform.os === 'android' && focus) setTimeout(focus, FOCUS_DELAY);
      else focus?.();
    },

    /** Done when all are there or one has failed; a failure only means that an image comes later. */
    preloadImages: (urls: readonly string[]): Promise<void> =>
      Promise.all(urls.map(platform.prefetchImage)).then(nothing, nothing),
  };
}

function nothing(): void {}
