import { useTabNavigation } from './TabNavigationContext';

/** Opens the garage's tab. Not when it is open already: like a tap on its button that would close its editors. */
export function useShowGarage(): () => void {
  const { activeTabKey, goToTab } = useTabNavigation();
  return () => {
    if (activeTabKey !== 'garage') goToTab('garage');
  };
}
