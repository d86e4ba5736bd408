// Finds Safari's engine for its journeys, or installs it where that needs no question.
import { findProgram, installDebian } from './debian.mjs';

/** With its driver, and a screen that nobody sees. */
const hasSafari = () => Boolean(findProgram(['WebKitWebDriver']) && findProgram(['Xvfb']));

export const ensureSafari = () => {
  if (!hasSafari()) installDebian("Safari's engine for the browser journeys", ['webkit2gtk-driver', 'xvfb']);
  return hasSafari();
};
