const { rootDir, transform, testTimeout } = require('../jest.config');

// Jest starts its workers with the options of its own process.
process.execArgv.push('--require', require.resolve('../../scripts/lib/quick-exit.cjs'));

module.exports = {
  rootDir: `../${rootDir}`,
  roots: ['<rootDir>/e2e/android'],
  testMatch: ['**/*.e2e.ts'],
  testTimeout,
  transform,
  maxWorkers: 2,
};
