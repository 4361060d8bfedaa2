import type { LucideIcon } from 'lucide-react-native';
import type { ComponentType } from 'react';
import type { SettingsForm } from '@/core/settings/settingsForm';
import type { NavigationActions } from '@/navigation/TabNavigationContext';
import type { OrdReport } from '@/records/ord';
import type { Settings } from '@/records/settings/settings';
import type { Appearance } from '@/ui/appearance';

/** The pages of the settings tab. */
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

/** The data that a page can use for the summary on its row of the hub. */
export type HubFacts = {
  /** With the unsaved edits. */
  form: SettingsForm;
  /** As stored; undefined until they are loaded. */
  settings: Settings | undefined;
  activeGroupName: string | undefined;
  email: string | undefined;
  looks: Appearance;
  hasTeams: boolean;
  ordReports: readonly OrdReport[];
};

/**
 * What another part of the app asks a page to show. Each request is a new object, so that a repeated one
 * counts too.
 */
export type SettingsRequest = { groupId?: string; part?: 'shortcuts' | 'comments' };

export type SettingsPageProps = {
  title: string;
  onBack: () => void;
  request: SettingsRequest | undefined;
};

type HubRow = {
  title: string;
  icon: LucideIcon;
  summary: string | ((facts: HubFacts) => string);
  /** A count beside the title; red for an error. */
  badge?: (facts: HubFacts) => { count: number; isError: boolean };
  /** Without it the row is there for everybody. */
  isOffered?: (facts: HubFacts) => boolean | undefined;
  /** Works even if the settings could not be loaded. */
  isIndependent?: boolean;
};

/** A row of the hub and the page behind it. */
export type SettingsPage = HubRow & {
  route: SettingsRoute;
  Screen: ComponentType<SettingsPageProps>;
};

/** A row that leads out of the settings. */
export type SettingsLink = HubRow & { open: (navigation: NavigationActions) => void };
