// Finds the browser for the journeys, or installs it where that needs no question.
import { findProgram, installDebian } from './debian.mjs';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

export const findChromium = () => process.env.CHROMIUM || findProgram(names);

export const ensureChromium = () => {
  if (!findChromium()) installDebian('Chromium for the browser journeys', ['chromium']);
  return findChromium();
};
