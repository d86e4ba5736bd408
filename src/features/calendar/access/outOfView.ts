import { Platform } from 'react-native';

/** For a view that is rendered but cannot be seen: neither the keyboard nor a screen reader gets into it. */
export const outOfView = (hidden: boolean): object => ({
  'aria-hidden': hidden,
  ...(Platform.OS === 'web' && { inert: hidden }),
});
