const NativeEnvironment = require('jest-expo/src/preset/nativeEnvironment');

// Jest's workers send results as JSON, which fails for the errors of axios, because they hold sockets.
module.exports = class extends NativeEnvironment {
  handleTestEvent({ name, test }) {
    if (name !== 'test_done') return;
    for (const failure of test.errors) {
      const error = Array.isArray(failure) ? failure[0] : failure;
      for (const key of ['request', 'response', 'config']) delete error?.[key];
    }
  }
};
