import type { ExpoConfig } from 'expo/config';

// The build's settings. Without any of them the app works with the local service.
const {
  RAZUDE_SERVICE_ADDRESS: serviceAddress = '',
  RAZUDE_API_KEY: apiKey = '',
  /** The web site with the terms and the privacy policy, if it isn't the service itself. */
  RAZUDE_SITE_ADDRESS: siteAddress = '',
  /** Where else users reach support, besides the form in the app: an address and a Telegram user name. */
  RAZUDE_SUPPORT_EMAIL: supportEmail = '',
  RAZUDE_SUPPORT_TELEGRAM: supportTelegram = '',
  RAZUDE_VERSION: appVersion = '1.0.0',
  /** "direct" builds update themselves; "store" builds leave that to the app store. */
  RAZUDE_CHANNEL: channel = 'direct',
  /** Any text: a new account connects VK before it sees anything else. */
  RAZUDE_WIZARD_ON_START: wizardOnStart = '',
  /** Push notifications need both: the project they are sent for and its google-services.json. */
  RAZUDE_PUSH_PROJECT: pushProject,
  RAZUDE_GOOGLE_SERVICES: googleServicesFile,
} = process.env;

const ground = '#1C1C2E';

const config: ExpoConfig = {
  name: 'Razude',
  slug: 'razude',
  scheme: 'razude',
  version: appVersion,
  orientation: 'default',
  userInterfaceStyle: 'automatic',
  icon: './assets/icon.png',
  extra: {
    serviceAddress,
    siteAddress,
    supportEmail,
    supportTelegram,
    apiKey,
    appVersion,
    channel,
    wizardOnStart,
    ...(pushProject && { eas: { projectId: pushProject } }),
  },
  android: {
    package: 'app.razude',
    versionCode: versionCode(appVersion),
    ...(googleServicesFile && { googleServicesFile }),
    adaptiveIcon: {
      foregroundImage: './assets/icon-foreground.png',
      monochromeImage: './assets/icon-monochrome.png',
      backgroundColor: ground,
    },
    blockedPermissions: [
      'android.permission.SYSTEM_ALERT_WINDOW',
      // Of `native/installer`, which stores don't allow.
      ...(channel === 'store' ? ['android.permission.REQUEST_INSTALL_PACKAGES'] : []),
    ],
  },
  web: { bundler: 'metro', output: 'single', favicon: './assets/favicon.png' },
  plugins: [
    // Own servers are often reached by a bare number, without a certificate.
    ['expo-build-properties', { android: { usesCleartextTraffic: true } }],
    [
      'expo-splash-screen',
      { image: './assets/splash.png', imageWidth: 120, backgroundColor: ground },
    ],
    [
      'expo-notifications',
      {
        icon: './assets/notification.png',
        color: '#e11d48',
        // Of core/push/ownChannel.ts: pushes that name none would come without a sound of theirs.
        defaultChannel: 'razude_default',
      },
    ],
    [
      'expo-sharing',
      {
        android: {
          enabled: true,
          singleShareMimeTypes: ['text/plain', 'image/*'],
          multipleShareMimeTypes: ['image/*'],
        },
      },
    ],
    ['expo-image-picker', { cameraPermission: false, microphonePermission: false }],
    'expo-location',
    'expo-secure-store',
    // A face's name in styles is the name of its file; for slanted text the phone takes "…_italic".
    ['expo-font', { fonts: ['./assets/fonts'] }],
    './native/androidProject.ts',
  ],
  experiments: { reactCompiler: true },
};

/** 1.4.12 → 10412 */
function versionCode(version: string) {
  const [major = 0, minor = 0, patch = 0] = version.split('.').map(Number);
  return major * 10_000 + minor * 100 + patch;
}

export default config;
