const FOCUSABLE = 'a[href], button, input, select, textarea, [tabindex], [contenteditable="true"]';

/** Moves the focus to the next (1) or previous (-1) control inside, and from the last back to the first. */
export function moveFocus(dialog: HTMLElement, step: 1 | -1): void {
  const controls = [...dialog.querySelectorAll<HTMLElement>(FOCUSABLE)].filter(
    (control) => control.tabIndex >= 0 && !control.matches(':disabled'),
  );
  const current = controls.findIndex((control) => control === document.activeElement);
  const start = current < 0 && step < 0 ? controls.length : current;
  for (let moved = 1; moved <= controls.length; moved++) {
    const next = controls.at((start + step * moved) % controls.length);
    next?.focus();
    // One that cannot be seen does not take it.
    if (document.activeElement !== next) continue;
    // As browsers do it: what is typed replaces the text.
    if (next instanceof HTMLInputElement) next.select();
    return;
  }
}
