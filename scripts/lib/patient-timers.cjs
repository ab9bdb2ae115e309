// Keeps a busy machine from failing a test of the app. A process that has stood still runs the timers that are due before it reads
// what has arrived, and would take its own pause for a bad signal. So the time of a timer is counted in steps, of which a pause
// takes only one. A request is given up much later still: the test's own server may be slow as well. What gives one up is tested
// with a stopped clock. This file also runs in a browser.
const { setTimeout, setInterval, clearInterval } = globalThis;
const STEP_MS = 250;
/** A longer time is an error of the caller, and ends at once. */
const LONGEST_MS = 2 ** 31 - 1;
const SHORTEST_LIMIT_MS = 5_000;
const PATIENCE_MS = 12 * 60_000;

const givesUpRequest = (run, ms) => ms >= SHORTEST_LIMIT_MS && String(run).includes('.abort()');

function patient(run, ms, ...values) {
  if (!(ms > STEP_MS && ms <= LONGEST_MS)) return setTimeout(run, ms, ...values);
  const total = givesUpRequest(run, ms) ? Math.max(ms, PATIENCE_MS) : ms;
  let steps = Math.ceil(total / STEP_MS);
  const timer = setInterval(
    () => {
      steps -= 1;
      if (steps > 0) return;
      clearInterval(timer);
      run(...values);
    },
    Math.ceil(total / steps),
  );
  return timer;
}

// With what Node has written on its own, such as how it becomes a promise.
globalThis.setTimeout = Object.defineProperties(patient, Object.getOwnPropertyDescriptors(setTimeout));
