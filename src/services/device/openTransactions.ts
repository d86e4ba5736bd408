/**
 * Safari freezes a page that is left, to have it ready for "Back", and the transactions of its databases with it: whoever opens
 * the app again would wait for them until the browser is closed. So they end with the page, as they do in other browsers.
 */
export function endTransactionsWithPage(): void {
  // All browsers on iPhones name the same maker.
  if (!navigator.vendor.startsWith('Apple')) return;
  const open = new Set<IDBTransaction>();
  let isLeft = false;

  const endAll = () => {
    for (const transaction of open) {
      try {
        transaction.abort();
      } catch {
        // It is committed, and needs the page no longer.
      }
    }
  };

  const follow = (transaction: IDBTransaction) => {
    open.add(transaction);
    for (const end of ['complete', 'abort']) transaction.addEventListener(end, () => open.delete(transaction));
    // What others write at the last moment, they commit at once.
    if (isLeft) queueMicrotask(endAll);
    return transaction;
  };

  const { transaction: begin } = IDBDatabase.prototype;
  IDBDatabase.prototype.transaction = function (...scope) {
    return follow(begin.apply(this, scope));
  };
  // A database that is still being made has one, too.
  const { open: openDatabase } = IDBFactory.prototype;
  IDBFactory.prototype.open = function (...names) {
    const request = openDatabase.apply(this, names);
    request.addEventListener('upgradeneeded', () => follow(request.transaction!));
    return request;
  };

  window.addEventListener('pagehide', ({ persisted }) => {
    isLeft = persisted;
    if (isLeft) endAll();
  });
}
