const { availableParallelism, totalmem } = require('node:os');

const android = require('jest-expo/android/jest-preset');
const node = require('jest-expo/node/jest-preset');

const patientTimers = require.resolve('./scripts/lib/patient-timers.cjs');
const shuffled = require.resolve('./scripts/lib/shuffled.cjs');

/** The preset's transformers, with ours in place of Babel's own. It passes the options on to that. */
const quickly = ({ transform }) =>
  Object.fromEntries(
    Object.entries(transform).map(([pattern, use]) => [
      pattern,
      use[0] === 'babel-jest' ? [require.resolve('./scripts/lib/jest-transformer.cjs'), use[1]] : use,
    ]),
  );

const alias = {
  '^@/(.*)$': '<rootDir>/src/$1',
  '^@testing-library/react-native$': require.resolve('./scripts/lib/testing-library.cjs'),
};
const ignored = ['/node_modules/', '<rootDir>/e2e/', '<rootDir>/.cache/', '<rootDir>/dist/', '<rootDir>/android/'];

// The phones of all users have this zone, wherever the tests run.
process.env.TZ = 'Asia/Makassar';

// Jest starts its workers with the options of its own process. Collecting garbage on several cores would cost them more
// time than it saves.
process.execArgv.push('--single-threaded-gc', '--require', require.resolve('./scripts/lib/quick-exit.cjs'));

module.exports = {
  // Only tells that a test never ends: no limit could tell a slow machine from a fault. `until` gives up long before, so that
  // its message is the one shown.
  testTimeout: 15 * 60_000,
  // Each worker takes a core, and memory up to the limit below. `npm test` asks for more of them.
  maxWorkers: 2,
  // A worker keeps a little of every test file that it has run, so it is replaced before all of them together fill half of
  // the memory. A new one has to find and load everything again.
  workerIdleMemoryLimit: Math.max(700e6, totalmem() / 2 / availableParallelism()),
  globalSetup: '<rootDir>/scripts/lib/needs-database.cjs',
  projects: [
    {
      displayName: 'node',
      preset: 'jest-expo/node',
      runner: '<rootDir>/scripts/lib/jest-runner.cjs',
      transform: quickly(node),
      setupFiles: [patientTimers, shuffled],
      testMatch: ['**/*.test.ts'],
      testPathIgnorePatterns: ignored,
      modulePathIgnorePatterns: ['<rootDir>/.cache/', '<rootDir>/dist/'],
      moduleNameMapper: alias,
    },
    {
      displayName: 'screens',
      preset: 'jest-expo/android',
      runner: '<rootDir>/scripts/lib/jest-runner.cjs',
      transform: quickly(android),
      setupFiles: [patientTimers, shuffled],
      testMatch: ['**/*.test.tsx'],
      testPathIgnorePatterns: ignored,
      modulePathIgnorePatterns: ['<rootDir>/.cache/', '<rootDir>/dist/'],
      moduleNameMapper: {
        ...alias,
        // Jest takes these packages' ES modules for an Android app, and can't read them.
        '^uuid$': require.resolve('uuid'),
        // The router's native toolbar loads it. Looking for its native views takes half a second in each test file.
        '^@expo/ui/.*$': require.resolve('./scripts/lib/unused-parts.cjs'),
        '^stacktrace-js$': require.resolve('./scripts/lib/stack-trace.cjs'),
        '^lucide-react-native/icons/(.*)$': '<rootDir>/node_modules/lucide-react-native/dist/cjs/icons/$1.js',
      },
      // The recycling list comes only as ES modules, so it is transformed like the packages of React Native.
      transformIgnorePatterns: android.transformIgnorePatterns.map((pattern) =>
        pattern.replace('(?!(', '(?!(@shopify/flash-list|'),
      ),
      resolver: 'react-native-worklets/jest/resolver',
      // The platform layer's test files win over the phone's.
      moduleFileExtensions: [
        'node.ts',
        'node.tsx',
        'android.ts',
        'android.tsx',
        'native.ts',
        'native.tsx',
        'ts',
        'tsx',
        'js',
        'jsx',
        'android.js',
        'native.js',
        'json',
        'node',
      ],
      setupFilesAfterEnv: ['<rootDir>/jest.screens.js'],
    },
  ],
};
