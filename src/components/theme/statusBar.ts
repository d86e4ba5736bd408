import { StatusBar } from 'react-native';

type Letters = 'dark' | 'light';

let screenLetters: Letters = 'light';
let whiteSheets = 0;

/** Fits the system's clock and battery to the screen behind them. */
export function setStatusBar(letters: Letters): void {
  screenLetters = letters;
  apply();
}

/** While a white sheet covers the screen, whatever that is. Returns what ends it. */
export function coverStatusBar(): () => void {
  whiteSheets += 1;
  apply();
  return () => {
    whiteSheets -= 1;
    apply();
  };
}

const apply = () =>
  StatusBar.setBarStyle(whiteSheets > 0 || screenLetters === 'dark' ? 'dark-content' : 'light-content', true);
