import type { SettingsTabKey } from './buses';
import type { OverlayKey } from './overlayKeys';
import type { TabKey } from './routes';

/** A post or story of a team's garage, or that garage alone. */
export type SharedGarageTarget = { workspaceId: string; communityId: string; itemId?: string };

/** The place in the app that a notice is about. */
export type PushRoute = {
  tab?: TabKey;
  settingsTab?: SettingsTabKey;
  overlay?: OverlayKey;
  payload?: Record<string, string>;
  sharedGarage?: SharedGarageTarget;
};
