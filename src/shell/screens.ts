import { overlayScreens, VkEntityLayerScreen } from './overlayScreens';
import { tabScreens } from './tabs/tabScreens';

/**
 * All screens but the first page, which `useScreens` loads later. In the browser they are a bundle of
 * their own.
 */
export const screens = { tabScreens, overlayScreens, VkEntityLayerScreen };

export type Screens = typeof screens;
