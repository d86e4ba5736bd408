import { NavigationBar } from 'expo-navigation-bar';
import { StatusBar } from 'react-native';
import { coverStatusBar } from '@/components/theme/statusBar';
import { createBarsFollower } from './systemBars';

test("the system's letters and buttons can be read on every screen, and under a white sheet", () => {
  const setButtons = jest.spyOn(NavigationBar, 'setStyle');
  const setLetters = jest.spyOn(StatusBar, 'setBarStyle');
  const shown = () => [setLetters.mock.lastCall?.[0], setButtons.mock.lastCall?.[0]];
  const follow = createBarsFollower();
  // For the native code, both names are those of the letters and buttons, not of what lies behind them.
  follow('login');
  expect(shown()).toEqual(['light-content', 'light']);
  follow('chat');
  expect(shown()).toEqual(['dark-content', 'dark']);
  follow('planner');
  expect(shown()).toEqual(['light-content', 'dark']);

  const uncover = coverStatusBar();
  follow('job-details');
  expect(shown()).toEqual(['dark-content', 'dark']);
  uncover();
  expect(shown()).toEqual(['light-content', 'dark']);
});
