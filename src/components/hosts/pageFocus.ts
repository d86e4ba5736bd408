/** In the browser: where the focus belongs in the page that is in front, best first. */
let getTargets: (() => unknown[]) | undefined;

/** Until the returned function is called, this page gets the focus that has nowhere else to go. */
export function offerFocusTargets(targets: () => unknown[]): () => void {
  getTargets = targets;
  return () => {
    if (getTargets === targets) getTargets = undefined;
  };
}

/** Hands the focus to the page in front when it lies on nothing, on something hidden or inside what is `leaving`. */
export function recoverFocus(leaving?: Element): void {
  for (const target of getTargets?.() ?? []) {
    const isLost = isOutOfSight(document.activeElement) || leaving?.contains(document.activeElement);
    if (isLost && target instanceof HTMLElement) target.focus({ preventScroll: true });
  }
}

const isOutOfSight = (element: Element | null): boolean =>
  !element ||
  element === document.body ||
  element.getClientRects().length === 0 ||
  element.closest('[aria-hidden="true"]') !== null;
