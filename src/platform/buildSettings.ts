import Constants from 'expo-constants';

export type BuildSettings = {
  serviceAddress: string;
  /** Where the terms and the privacy policy stand, if not at the service itself. */
  siteAddress: string;
  apiKey: string;
  appVersion: string;
  channel: string;
};

const extra = (Constants.expoConfig?.extra ?? {}) as Partial<BuildSettings>;

export const buildSettings: BuildSettings = {
  serviceAddress: extra.serviceAddress || 'http://localhost:8000',
  siteAddress: extra.siteAddress ?? '',
  apiKey: extra.apiKey ?? '',
  appVersion: extra.appVersion ?? '',
  channel: extra.channel ?? '',
};
