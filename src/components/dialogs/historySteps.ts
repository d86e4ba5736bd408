/** Where the browser is on its way back to, from a step that could not be held. */
let returning: { key: string; onReturned: () => void } | undefined;

/**
 * No script can hold a step out of the app. So the page on which a dialog opens is put into the browser's history once more
 * when nothing of the app lies before it.
 */
export function addSpareStep(navigation: Navigation): void {
  const before = navigation.entries()[(navigation.currentEntry?.index ?? 0) - 1];
  if (before?.sameDocument) return;
  const { state } = window.history;
  window.history.replaceState({ ...state, isSpare: true }, '');
  window.history.pushState({ ...state, isSpare: false }, '');
}

/** Takes a step within the app back. */
export function undoStep({ currentEntry }: Navigation, onReturned: () => void): void {
  if (currentEntry) returning ??= { key: currentEntry.key, onReturned };
}

/** Until when a step through the history counts as one that the app has begun. */
let ownUntil = 0;

/** Firefox does not tell the user's steps from these by itself. A step that leads nowhere ends without an event. */
export const isOwnStep = (): boolean => performance.now() < ownUntil;

function markOwnSteps(): void {
  const { history } = window;
  const go = history.go.bind(history);
  history.go = (delta) => {
    ownUntil = performance.now() + 1000;
    go(delta);
  };
  history.back = () => history.go(-1);
}

/** Started before the navigation follows the history, which hears nothing of undone and spare steps. */
export function watchSteps(): void {
  markOwnSteps();
  window.addEventListener('popstate', (event) => {
    ownUntil = 0;
    if (returning) {
      event.stopImmediatePropagation();
      const { key, onReturned } = returning;
      if (window.navigation.currentEntry?.key !== key) {
        window.navigation.traverseTo(key);
        return;
      }
      returning = undefined;
      onReturned();
    } else if (event.state?.isSpare) {
      event.stopImmediatePropagation();
      // Without a dialog the same page would come twice.
      window.history.back();
    }
  });
}
