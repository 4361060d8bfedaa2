import type { ExpoConfig } from 'expo/config';

const config: ExpoConfig = {
  name: 'Razude',
  slug: 'razude',
  scheme: 'razude',
  version: '1.0.0',
  orientation: 'default',
  userInterfaceStyle: 'automatic',
  android: { package: 'app.razude' },
  web: { bundler: 'metro', output: 'single' },
  experiments: { reactCompiler: true },
};

export default config;
