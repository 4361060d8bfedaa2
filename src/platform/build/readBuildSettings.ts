import Constants from 'expo-constants';

export type BuildSettings = {
  serviceAddress: string;
  /** Where the terms and the privacy policy stand, if not at the service itself. */
  siteAddress: string;
  /** Empty contacts are not offered. */
  supportEmail: string;
  supportTelegram: string;
  apiKey: string;
  appVersion: string;
  channel: string;
  /** Not empty: a new account connects VK before it sees anything else. */
  wizardOnStart: string;
};

const unset: BuildSettings = {
  serviceAddress: '',
  siteAddress: '',
  supportEmail: '',
  supportTelegram: '',
  apiKey: '',
  appVersion: '',
  channel: '',
  wizardOnStart: '',
};

/** What the build was given, with `defaults` in place of what is missing. */
export function readBuildSettings(defaults: Partial<BuildSettings>): BuildSettings {
  const extra: Partial<BuildSettings> = Constants.expoConfig?.extra ?? {};
  const given = Object.fromEntries(Object.entries(extra).filter(([, value]) => value));
  return { ...unset, ...defaults, ...given };
}
