import type { ReactNode } from 'react';
import { ConnectBoundary } from '@/connect/ConnectBoundary';
import { SearchFeedScreen } from '@/feed/finds/SearchFeedScreen';
import { GarageScreen } from '@/garage/tab/GarageScreen';
import type { TabKey } from '@/navigation/routes';
import { SettingsScreen } from '@/settings/SettingsScreen';
import { WallScreen } from '@/wall/tab/WallScreen';

type TabScreenProps = {
  /** One more each time the garage tab is asked for while it is shown. */
  garageResets: number;
};

/** All but "Le", which the app starts with. */
export const tabScreens: Record<Exclude<TabKey, 'home'>, (props: TabScreenProps) => ReactNode> = {
  garage: ({ garageResets }) => <GarageScreen resetKey={garageResets} />,
  feed: () => (
    <ConnectBoundary>
      <SearchFeedScreen />
    </ConnectBoundary>
  ),
  comments: () => (
    <ConnectBoundary>
      <WallScreen />
    </ConnectBoundary>
  ),
  settings: () => <SettingsScreen />,
};
