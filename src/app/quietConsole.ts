/** Released builds say nothing on the console: what goes wrong is reported elsewhere. */
if (!__DEV__) {
  const silent = () => {};
  Object.assign(console, {
    log: silent,
    error: silent,
    warn: silent,
    debug: silent,
    assert: silent,
    time: silent,
    timeEnd: silent,
  });
}
