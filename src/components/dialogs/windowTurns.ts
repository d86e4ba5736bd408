type Show = () => void;

/** A window that has just gone may still be on its way out. */
const HANDOVER = 50;

/**
 * iOS loses a window that opens beside another, even beside one that is fading out. Here each waits for its turn:
 * `takeTurn` shows it as soon as the others have gone and returns how to leave.
 */
export function createWindowTurns() {
  const turns: Show[] = [];
  return function takeTurn(show: Show) {
    turns.push(show);
    if (turns.length === 1) show();
    return () => {
      const wasShown = turns[0] === show;
      turns.splice(turns.indexOf(show), 1);
      if (wasShown) setTimeout(() => turns[0]?.(), HANDOVER);
    };
  };
}
