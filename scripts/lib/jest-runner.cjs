const path = require('node:path');

const TestRunner = require('jest-runner').default;
const jestWorker = require('jest-worker');

const MINUTE_MS = 60_000;

/** Nothing but a wait for what never comes takes so long and then fails. */
const IN_VAIN_MS = 7 * MINUTE_MS;

/**
 * Jest gives a worker half a second to end, and then warns of a leak. After a hundred test files the system alone needs longer to take
 * back its memory. A real leak outlasts this time too, and is still reported.
 */
const END_MS = 5000;

// Jest's runner takes its class of workers from there.
jestWorker.Worker = class extends jestWorker.Worker {
  end() {
    const { setTimeout } = globalThis;
    // Jest sets its limit before the call returns, and has no option for it.
    globalThis.setTimeout = (run) => setTimeout(run, END_MS);
    try {
      return super.end();
    } finally {
      globalThis.setTimeout = setTimeout;
    }
  }
};

/**
 * Jest's own runner, with an end for tests that never end. Each may take long, so that no busy machine fails one. Many that
 * wait in vain, mostly for the same reason, would take hours: the first one ends the run. So does one that keeps its process
 * busy without end, to which Jest's own limit never comes.
 */
module.exports = class extends TestRunner {
  async runTests(tests, watcher, options) {
    /** By file: what runs there, since when, and when the last test before it was over. */
    const running = new Map();

    function stop(file, what, details) {
      if (watcher.isInterrupted()) return;
      const minutes = Math.round((Date.now() - running.get(file).overAt) / MINUTE_MS);
      console.error(`\n✗ Never ended: ${path.relative('', file)} › ${what} (${minutes} min)\n${details}`);
      // Jest takes a run that was cut short for a success when no other test has failed.
      process.exitCode = 1;
      void watcher.setState({ interrupted: true });
    }

    const unsubscribes = [
      this.on('test-file-start', ([{ path: file }]) => {
        running.set(file, { what: 'loading the file', since: Date.now(), overAt: Date.now() });
      }),
      this.on('test-case-start', ([file, { fullName }]) => {
        Object.assign(running.get(file), { what: fullName, since: Date.now() });
      }),
      this.on('test-case-result', ([file, { fullName, status, failureMessages }]) => {
        const now = Date.now();
        const test = running.get(file);
        if (status === 'failed' && now - test.overAt > IN_VAIN_MS) stop(file, fullName, failureMessages.join('\n'));
        Object.assign(test, { what: 'after its tests', since: now, overAt: now });
      }),
      this.on('test-file-success', ([{ path: file }]) => running.delete(file)),
      this.on('test-file-failure', ([{ path: file }]) => running.delete(file)),
    ];
    const longest = this._globalConfig.testTimeout + MINUTE_MS;
    const watch = setInterval(() => {
      for (const [file, { what, since }] of running) {
        if (Date.now() - since > longest) stop(file, what, 'It keeps its process busy.');
      }
    }, MINUTE_MS / 6);
    try {
      await super.runTests(tests, watcher, options);
    } finally {
      clearInterval(watch);
      unsubscribes.forEach((unsubscribe) => unsubscribe());
    }
  }
};
