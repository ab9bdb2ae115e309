// Jest starts its workers with the options of its own process.
process.execArgv.push(
  ...require('../scripts/lib/run-once.cjs'),
  '--require',
  require.resolve('../scripts/lib/quick-exit.cjs'),
);

module.exports = {
  rootDir: '..',
  roots: ['<rootDir>/e2e'],
  testMatch: ['**/*.e2e.ts'],
  testPathIgnorePatterns: ['/e2e/android/'],
  runner: '<rootDir>/scripts/lib/jest-runner.cjs',
  // A journey ends itself after 20 minutes, both tries together, and then has its picture taken.
  testTimeout: 25 * 60_000,
  // Each of them keeps a server and several processes of a browser busy.
  maxWorkers: '50%',
  globalSetup: '<rootDir>/e2e/support/setup.mjs',
  globalTeardown: '<rootDir>/e2e/support/teardown.mjs',
  // Leaves modern JavaScript as it is: functions given to page.evaluate run in the browser, without helpers.
  transform: {
    '\\.ts$': ['<rootDir>/scripts/lib/jest-transformer.cjs', { caller: { name: 'metro', platform: 'web' } }],
  },
};
