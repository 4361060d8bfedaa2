module.exports = {
  // A handle that a test forgot must not hold the run.
  forceExit: true,
  preset: 'jest-expo/android',
  resolver: '<rootDir>/scripts/jestResolver.js',
  setupFiles: ['<rootDir>/scripts/jestSetup.js'],
  testMatch: ['<rootDir>/src/**/*.test.ts?(x)', '<rootDir>/service/**/*.test.ts'],
  moduleNameMapper: {
    '^@/(.*)$': '<rootDir>/src/$1',
    '^axios$': '<rootDir>/node_modules/axios/dist/node/axios.cjs',
  },
};
