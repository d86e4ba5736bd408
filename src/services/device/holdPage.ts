const holders = new Set<object>();

const ask = (event: Event) => event.preventDefault();

/** Browsers ask before they close a page while anybody holds it. */
export function holdPage(holder: object, isHeld: boolean): void {
  if (isHeld) holders.add(holder);
  else holders.delete(holder);
  // Phones have no such event.
  if (holders.size > 0) globalThis.addEventListener?.('beforeunload', ask);
  else globalThis.removeEventListener?.('beforeunload', ask);
}

/** For a `write` that takes long enough to be left behind, such as uploads. */
export function holdingPage<Result>(write: () => Promise<Result>): () => Promise<Result> {
  return async () => {
    const holder = {};
    holdPage(holder, true);
    return write().finally(() => holdPage(holder, false));
  };
}
