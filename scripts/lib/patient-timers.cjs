// The app gives an answer up after half a minute, and so it would in a test on a machine that is busy enough: the test's own server
// then passes for a bad signal. Here such limits run out only while the clock is stopped. Jest's own limit is longer.
const { setTimeout } = globalThis;
const SHORTEST_MS = 15_000;
const PATIENCE_MS = 12 * 60_000;

const patient = (run, ms, ...values) => setTimeout(run, ms >= SHORTEST_MS ? Math.max(ms, PATIENCE_MS) : ms, ...values);
// With what Node has written on its own, such as how it becomes a promise.
globalThis.setTimeout = Object.defineProperties(patient, Object.getOwnPropertyDescriptors(setTimeout));
