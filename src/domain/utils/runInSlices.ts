/** Milliseconds of work before the page gets its turn. */
const SLICE = 25;

/** Runs a long computation without freezing the page. Returns the function that gives it up. */
export function runInSlices<Result>(steps: Generator<void, Result>, onDone: (result: Result) => void): () => void {
  const run = () => {
    const until = Date.now() + SLICE;
    let step = steps.next();
    while (!step.done && Date.now() < until) step = steps.next();
    if (step.done) onDone(step.value);
    else timer = setTimeout(run);
  };
  let timer = setTimeout(run);
  return () => clearTimeout(timer);
}
