/*
 * Checks which page loads get the banner, starting from an unreadable count.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { claimBannerShowing } from './bannerCount';

test('the banner shows on four page loads, or on all without a limit', async () => {
  await AsyncStorage.setItem('MOBILE_BANNER_TIMES_SHOWN', 'no number');
  const loads = [];
  // The bad value counts as 0. Limit 3 then passes at 0, 1, 2 and 3 and refuses at 4; the zeros
  // leave the count alone.
  for (const limit of [3, 3, 0, 3, 3, 3, 0]) loads.push(await claimBannerShowing(limit));
  expect(loads).toEqual([true, true, true, true, true, false, true]);
});
