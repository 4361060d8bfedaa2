const NativeEnvironment = require('jest-expo/src/preset/nativeEnvironment');

// Jest's workers hand results over as JSON, which the HTTP client's errors with their sockets break.
module.exports = class extends NativeEnvironment {
  handleTestEvent({ name, test }) {
    if (name !== 'test_done') return;
    for (const failure of test.errors) {
      const error = Array.isArray(failure) ? failure[0] : failure;
      for (const key of ['request', 'response', 'config']) delete error?.[key];
    }
  }
};
