/** The press that brings a window back follows its focus within moments. */
const UNTIL_PRESSED = 300;

/**
 * The focus, not the visibility: a window beside another one stays visible. A press on it is meant for what it has shown all the
 * time, so nothing changes before that press is over.
 */
export function onReturn(callback: () => void): () => void {
  let isPressed = false;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const callSoon = () => {
    clearTimeout(timer);
    timer = setTimeout(() => (isPressed ? callSoon() : callback()), UNTIL_PRESSED);
  };
  const comeBack = (event: Event) => {
    // Fields tell of theirs, too.
    if (event.target instanceof Node) return;
    isPressed = false;
    callSoon();
  };
  const press = () => void (isPressed = true);
  const release = () => void (isPressed = false);
  const listeners = { focus: comeBack, pointerdown: press, pointerup: release, pointercancel: release };
  for (const [name, listener] of Object.entries(listeners)) window.addEventListener(name, listener, true);
  return () => {
    clearTimeout(timer);
    for (const [name, listener] of Object.entries(listeners)) window.removeEventListener(name, listener, true);
  };
}
