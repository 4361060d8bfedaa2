import type { SettingsTabKey } from './navigationEvents';
import type { OverlayKey } from './overlayKeys';
import type { TabKey } from './routes';

/** A team's garage, and perhaps one post or story in it. */
export type SharedGarageTarget = { workspaceId: string; communityId: string; itemId?: string };

/** The screen that a tap on a push opens. */
export type PushRoute = {
  tab?: TabKey;
  settingsTab?: SettingsTabKey;
  overlay?: OverlayKey;
  payload?: Record<string, string>;
  sharedGarage?: SharedGarageTarget;
  /** It is about a post of one's own garage, whose community the push doesn't tell. */
  isOwnPost?: true;
  /** What has changed, by the first part of its keys in the cache. */
  about: readonly string[];
};
