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

/** Started before the navigation follows the history, which hears nothing of undone and spare steps. */
export function watchSteps(): void {
  window.addEventListener('popstate', (event) => {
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
