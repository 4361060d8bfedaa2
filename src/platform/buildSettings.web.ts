import Constants from 'expo-constants';
import type { BuildSettings } from './buildSettings.ts';

export type { BuildSettings };

const extra = (Constants.expoConfig?.extra ?? {}) as Partial<BuildSettings>;

// The local service hands out the browser build itself, so without a setting it is the page's own origin.
export const buildSettings: BuildSettings = {
  serviceAddress: extra.serviceAddress || globalThis.location?.origin || '',
  siteAddress: extra.siteAddress ?? '',
  apiKey: extra.apiKey ?? '',
  appVersion: extra.appVersion ?? '',
  channel: extra.channel ?? '',
};
