/** The simulated phone of a test; see scripts/jestDevice.js. */
declare global {
  var testDevice: {
    clipboard: string;
    secure: Map<string, string>;
    plain: Map<string, string>;
    files: Map<string, string>;
    notices: { title: string; body: string }[];
    noticeTaps: Set<(response: unknown) => void>;
    launchTap: unknown;
  };
}

/** Restarts the app's core, as if its first screen were visible: all modules are loaded again, and only the device's storage stays. */
export function startTestApp(serviceAddress: string) {
  jest.resetModules();
  jest.doMock('@/platform/build/buildSettings', () => ({
    buildSettings: {
      serviceAddress,
      siteAddress: '',
      supportEmail: '',
      supportTelegram: '',
      apiKey: '',
      appVersion: '1.2.3',
      channel: '',
      wizardOnStart: '',
    },
  }));
  (require('@/platform/screen/splash') as typeof import('@/platform/screen/splash')).hideSplash();
  return {
    ...(require('@/core/session/accountSession') as typeof import('@/core/session/accountSession')),
    ...(require('@/core/api/api') as typeof import('@/core/api/api')),
    ...(require('@/core/api/serviceAddress') as typeof import('@/core/api/serviceAddress')),
    ...(require('@/core/session/useAuth') as typeof import('@/core/session/useAuth')),
    ...(require('@/platform/store/secureStore') as typeof import('@/platform/store/secureStore')),
    cache: require('@/core/cache/sessionCache') as typeof import('@/core/cache/sessionCache'),
  };
}
