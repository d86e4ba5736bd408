type Notify = (message: string) => void;

let send: Notify = () => {};

/** The crash reporter stands above the store, so it connects itself when it starts. */
export function setCrashReporter(notify: Notify): void {
  send = notify;
}

/** Reports a record that should not be as it is, without failing. */
export function notify(message: string): void {
  send(message);
}
