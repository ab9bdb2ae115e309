const alias = { '^@/(.*)$': '<rootDir>/src/$1' };
const ignored = ['/node_modules/', '<rootDir>/e2e/', '<rootDir>/.cache/', '<rootDir>/dist/', '<rootDir>/android/'];

module.exports = {
  projects: [
    {
      displayName: 'node',
      preset: 'jest-expo/node',
      testMatch: ['**/*.test.ts'],
      testPathIgnorePatterns: ignored,
      modulePathIgnorePatterns: ['<rootDir>/.cache/', '<rootDir>/dist/'],
      moduleNameMapper: alias,
    },
    {
      displayName: 'screens',
      preset: 'jest-expo/android',
      testMatch: ['**/*.test.tsx'],
      testPathIgnorePatterns: ignored,
      modulePathIgnorePatterns: ['<rootDir>/.cache/', '<rootDir>/dist/'],
      moduleNameMapper: { ...alias, '^uuid$': require.resolve('uuid') },
      resolver: 'react-native-worklets/jest/resolver',
      // The platform layer's test files win over the phone's.
      moduleFileExtensions: [
        ...['node.ts', 'node.tsx', 'android.ts', 'android.tsx', 'native.ts', 'native.tsx', 'ts', 'tsx', 'js', 'jsx'],
        ...['android.js', 'native.js', 'json', 'node'],
      ],
      setupFilesAfterEnv: ['<rootDir>/jest.screens.js'],
    },
  ],
};
