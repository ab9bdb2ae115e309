const { rootDir, transform, runner } = require('../jest.config');

// Jest starts its workers with the options of its own process.
process.execArgv.push('--require', require.resolve('../../scripts/lib/quick-exit.cjs'));

module.exports = {
  rootDir: `../${rootDir}`,
  roots: ['<rootDir>/e2e/android'],
  testMatch: ['**/*.e2e.ts'],
  runner,
  globalSetup: '<rootDir>/scripts/lib/needs-database.cjs',
  setupFiles: [require.resolve('../../scripts/lib/patient-timers.cjs')],
  // A wait for something on the screen ends sooner, and says what never came.
  testTimeout: 20 * 60_000,
  transform,
  maxWorkers: 2,
};
