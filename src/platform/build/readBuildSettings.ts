import Constants from 'expo-constants';

type BuildSettings = {
  serviceAddress: string;
  /** The web site with the terms and the privacy policy; empty when the service hosts them. */
  siteAddress: string;
  /** An empty contact is not shown. */
  supportEmail: string;
  supportTelegram: string;
  apiKey: string;
  appVersion: string;
  channel: string;
  /** When not empty, a new account must connect VK before it can use the app. */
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

/** The settings in `extra` of app.config.ts, with `defaults` for missing ones. */
export function readBuildSettings(defaults: Partial<BuildSettings>): BuildSettings {
  const extra: Partial<BuildSettings> = Constants.expoConfig?.extra ?? {};
  const given = Object.fromEntries(Object.entries(extra).filter(([, value]) => value));
  return { ...unset, ...defaults, ...given };
}
