const preset = require('jest-expo/android/jest-preset');

module.exports = {
  // A handle that a test forgot must not hold the run.
  forceExit: true,
  preset: 'jest-expo/android',
  testEnvironment: '<rootDir>/scripts/jestEnvironment.js',
  resolver: '<rootDir>/scripts/jestResolver.js',
  setupFiles: ['<rootDir>/scripts/jestDevice.js', '<rootDir>/scripts/jestSetup.js'],
  // The first test of a file also pays for loading its modules.
  testTimeout: 60_000,
  testMatch: ['<rootDir>/src/**/*.test.ts?(x)', '<rootDir>/service/**/*.test.ts'],
  transformIgnorePatterns: preset.transformIgnorePatterns.map((pattern) =>
    pattern.replace('(?!(', '(?!(@shopify/flash-list|'),
  ),
  moduleNameMapper: {
    '^@/(.*)$': '<rootDir>/src/$1',
    // The icons' modules for bundlers are of a kind that Jest does not read.
    '^lucide-react-native/icons/(.*)$':
      '<rootDir>/node_modules/lucide-react-native/dist/cjs/icons/$1.js',
    '^axios$': '<rootDir>/node_modules/axios/dist/node/axios.cjs',
  },
};
