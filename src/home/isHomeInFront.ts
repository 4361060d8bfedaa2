import type { TabNavigation } from '@/navigation/TabNavigationContext';

/** Whether the user is at the first tab, or on his way there: what comes late may lead him on only from here. */
export const isHomeInFront = ({
  targetTabKey,
  activeOverlay,
  vkEntities,
  helpParams,
}: TabNavigation): boolean =>
  targetTabKey === 'home' && !activeOverlay && vkEntities.length === 0 && !helpParams;
