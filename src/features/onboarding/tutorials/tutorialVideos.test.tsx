import AsyncStorage from '@react-native-async-storage/async-storage';
import { listVideos, tileWidth } from './tutorialVideos';
import { markVideoViewed, readViewedVideos } from './viewedVideos';

test.each([
  ['PAY', ['payday']],
  ['timesheets', ['clocksettings', 'submithours', 'export']],
  ['job file', ['trackjobs', 'jobtask', 'files']],
  ['employees', ['schedule']],
  ['walkthrough', []],
])('a search for %s finds %o, featured or not', (search, found) => {
  const { featured, others } = listVideos(search, ['handling-pay-day']);
  expect([featured, others.map(({ eventId }) => eventId)]).toEqual([[], found]);
});

test('a featured video is listed once, and an id without a video features nothing', () => {
  const { featured, others } = listVideos('', ['handling-pay-day', 'linking-employees']);
  expect([featured.length, others.length]).toEqual([1, 8]);
});

test('tiles share their row', () => {
  expect([399, 800, 801].map(tileWidth)).toEqual(['100%', 400, 267]);
});

test('a video is marked once, also over a history that cannot be read', async () => {
  await AsyncStorage.setItem('tutorial-video-view-history', '{broken');
  for (const id of ['a', 'b', 'a']) await markVideoViewed(id);
  expect(await readViewedVideos()).toEqual(['a', 'b']);
});
