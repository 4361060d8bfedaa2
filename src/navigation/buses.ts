import { createEvent } from '@/core/events/createEvent';
import { createStickyEvent } from '@/core/events/createStickyEvent';
import type { OverlayKey, OverlayPayloads } from './overlayKeys';

// These reach screens from code that stands outside the navigation context.

const openOverlay = createEvent<[key: OverlayKey, payload?: OverlayPayloads[OverlayKey]]>();
export const onOpenOverlay = openOverlay.listen;
export function fireOpenOverlay<Key extends OverlayKey>(key: Key, payload?: OverlayPayloads[Key]) {
  openOverlay.fire(key, payload);
}

const closeOverlays = createEvent<[]>();
export const onCloseOverlays = closeOverlays.listen;
export const fireCloseOverlays = closeOverlays.fire;

/** The name of one garage section, such as "suggested". */
const expandGarageSection = createEvent<[section: string]>();
export const onExpandGarageSection = expandGarageSection.listen;
export const fireExpandGarageSection = expandGarageSection.fire;

export type SettingsTabKey = 'stats' | 'parsers' | 'trash' | 'telegram' | 'shortcuts' | 'settings';

export type SettingsTabPayload =
  { focus: 'community_token'; group_id: string } | { focus: 'vk_token' };

const settingsTab = createStickyEvent<{ tab: SettingsTabKey; payload?: SettingsTabPayload }>();
/** The settings tab hears of it once it is there. */
export const onSettingsTab = settingsTab.listen;
export function fireSettingsTab(tab: SettingsTabKey, payload?: SettingsTabPayload) {
  settingsTab.put({ tab, payload });
}
