import { overlayScreens, VkEntityLayerScreen } from './overlayScreens';
import { tabScreens } from './tabs/tabScreens';

/** Every screen behind the first page. In the browser they are a file of their own. */
export const screens = { tabScreens, overlayScreens, VkEntityLayerScreen };

export type Screens = typeof screens;
