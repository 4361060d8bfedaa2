import { createEvent } from '@/core/events/createEvent';
import { createStickyEvent } from '@/core/events/createStickyEvent';
import type { OverlayKey, OverlayPayloads } from './overlayKeys';

// Events for code outside the navigation context, such as the handler of pushes.

const openOverlay = createEvent<[key: OverlayKey, payload?: OverlayPayloads[OverlayKey]]>();
export const onOpenOverlay = openOverlay.listen;
export function fireOpenOverlay<Key extends OverlayKey>(key: Key, payload?: OverlayPayloads[Key]) {
  openOverlay.fire(key, payload);
}

const closeOverlays = createEvent<[]>();
export const onCloseOverlays = closeOverlays.listen;
export const fireCloseOverlays = closeOverlays.fire;

/** Opens a section of the garage on screen, such as "timer"; a sticky event. */
const expandGarageSection = createStickyEvent<string>();
export const onExpandGarageSection = expandGarageSection.listen;
export const fireExpandGarageSection = expandGarageSection.put;

/** Shows one's own garage instead of a team's: the active community, or all of them; a sticky event. */
const ownGarageWanted = createStickyEvent<'active' | 'all'>();
export const onShowOwnGarage = ownGarageWanted.listen;
export const fireShowAllGroups = () => ownGarageWanted.put('all');
/** To be called when something was added to it, for the user will look for that there. */
export const fireShowOwnGarage = () => ownGarageWanted.put('active');
export const forgetOwnGarage = ownGarageWanted.clear;

/** Shows one's own garage with all communities, once the open editor there is left: the user has tapped a push. */
const pushedPost = createStickyEvent<true>();
export const onShowPushedPost = pushedPost.listen;
export const fireShowPushedPost = () => pushedPost.put(true);
export const forgetPushedPost = pushedPost.clear;

/** Opens the posts that visitors suggest, which only one's own garage has; a sticky event. */
const suggestionsWanted = createStickyEvent<true>();
export const onShowSuggestions = suggestionsWanted.listen;
export function fireShowSuggestions() {
  fireShowOwnGarage();
  suggestionsWanted.put(true);
}

export type SettingsTabKey = 'stats' | 'parsers' | 'trash' | 'telegram' | 'shortcuts' | 'settings';

export type SettingsTabPayload =
  | { focus: 'community_token'; group_id: string }
  | { focus: 'communities' | 'comments' | 'vk_token' };

const settingsTab = createStickyEvent<{ tab: SettingsTabKey; payload?: SettingsTabPayload }>();
/** A sticky event: the settings tab gets it once it is mounted. */
export const onSettingsTab = settingsTab.listen;
export function fireSettingsTab(tab: SettingsTabKey, payload?: SettingsTabPayload) {
  settingsTab.put({ tab, payload });
}
