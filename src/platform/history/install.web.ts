/*
 * The router gives the browser 100 ms for a step back. Then it writes the new address, and takes the step, when that
 * comes, for the user's own: it rebuilds all screens from the old address. So on a slow browser, changes to the history
 * wait here until the step is done, and the router isn't told of that late step.
 */

/** A step that leads nowhere is never reported. */
const PATIENCE_MS = 5000;

const waiting: (() => void)[] = [];
/** Is set while a step is under way. */
let stepTimer: ReturnType<typeof setTimeout> | undefined;

function finishStep(): void {
  clearTimeout(stepTimer);
  stepTimer = undefined;
  // One of the waiting changes may be another step, and the rest then waits again.
  for (const change of waiting.splice(0)) whenStill(change);
}

function whenStill(change: () => void): void {
  if (stepTimer === undefined) change();
  else waiting.push(change);
}

const go = history.go.bind(history);
history.go = (steps) =>
  whenStill(() => {
    stepTimer = setTimeout(finishStep, PATIENCE_MS);
    go(steps);
  });

for (const name of ['pushState', 'replaceState'] as const) {
  const write = history[name].bind(history);
  history[name] = (...entry) => whenStill(() => write(...entry));
}

addEventListener('popstate', (event) => {
  if (waiting.length > 0) event.stopImmediatePropagation();
  finishStep();
});

export {};
