import { start } from './run.mjs';

/** Tools write to a pipe here, but for the same eyes. */
const COLOURS = process.stdout.isTTY ? { FORCE_COLOR: '1' } : {};

const seconds = (ms) => `${(ms / 1000).toFixed(1)} s`;

/** Keeps what a step writes until it is its turn on the screen. */
function begin({ script, args, env }) {
  const startedAt = Date.now();
  const { child, code } = start({ script, args, env: { ...COLOURS, ...env }, stdio: ['ignore', 'pipe', 'pipe'] });
  const held = [];
  let write = (text) => held.push(text);
  child.stdout.on('data', (text) => write(text));
  child.stderr.on('data', (text) => write(text));
  return {
    child,
    done: code.then((status) => ({ passed: status === 0, time: seconds(Date.now() - startedAt) })),
    show() {
      write = (text) => process.stdout.write(text);
      held.splice(0).forEach(write);
    },
  };
}

/**
 * Runs steps side by side and shows them one after the other, in their order. A quiet step is only shown when it fails.
 * Answers with the titles of the failed ones.
 */
export async function runSteps(steps, { stopAtFailure = false } = {}) {
  const begun = steps.map((step) => ({ ...step, ...begin(step) }));
  const failed = [];
  for (const { title, quiet, done, show } of begun) {
    if (!quiet) show();
    const { passed, time } = await done;
    if (!passed) {
      show();
      failed.push(title);
    }
    console.log(`${passed ? '✓' : '✗'} ${title} (${time})`);
    if (!passed && stopAtFailure) {
      begun.forEach(({ child }) => child.kill());
      break;
    }
  }
  return failed;
}
