import { useTabNavigation } from './TabNavigationContext';

/** Goes to the garage. Where it is shown already, that would count as a touch that closes its editors. */
export function useShowGarage(): () => void {
  const { activeTabKey, goToTab } = useTabNavigation();
  return () => {
    if (activeTabKey !== 'garage') goToTab('garage');
  };
}
