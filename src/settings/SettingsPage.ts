import type { LucideIcon } from 'lucide-react-native';
import type { ComponentType } from 'react';
import type { SettingsForm } from '@/core/settings/settingsForm';
import type { NavigationActions } from '@/navigation/TabNavigationContext';
import type { Settings } from '@/records/settings/settings';
import type { Appearance } from '@/ui/appearance';

/** The pages of the settings tab, also those that are still to come. */
export type SettingsRoute =
  | 'account'
  | 'team'
  | 'communities'
  | 'publishing'
  | 'garage'
  | 'ai'
  | 'ord'
  | 'secretary_bot'
  | 'tools'
  | 'notifications'
  | 'appearance'
  | 'vk_key'
  | 'legal'
  | 'telegram';

/** What the second lines of the hub's rows are made of. */
export type HubFacts = {
  /** With the unsaved edits. */
  form: SettingsForm;
  /** As stored; none until it is loaded. */
  settings: Settings | undefined;
  activeGroupName: string | undefined;
  email: string | undefined;
  looks: Appearance;
};

/** Something that another part of the app asks a page to show; each request is a new object. */
export type SettingsRequest = { groupId?: string; part?: 'shortcuts' };

export type SettingsPageProps = {
  title: string;
  onBack: () => void;
  request: SettingsRequest | undefined;
};

type HubRow = {
  title: string;
  icon: LucideIcon;
  summary: string | ((facts: HubFacts) => string);
  /** Left out: for everybody. */
  isOffered?: (settings: Settings) => boolean;
  /** Works although the settings could not be loaded. */
  isIndependent?: boolean;
};

/** A row of the hub and the page behind it. */
export type SettingsPage = HubRow & {
  route: SettingsRoute;
  Screen: ComponentType<SettingsPageProps>;
};

/** A row that leads out of the settings. */
export type SettingsLink = HubRow & { open: (navigation: NavigationActions) => void };
