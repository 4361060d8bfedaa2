import type { ReactNode } from 'react';
import { ConnectBoundary } from '@/connect/ConnectBoundary';
import { SearchFeedScreen } from '@/feed/posts/SearchFeedScreen';
import { GarageScreen } from '@/garage/tab/GarageScreen';
import type { TabKey } from '@/navigation/routes';
import { SettingsScreen } from '@/settings/SettingsScreen';
import { WallScreen } from '@/wall/tab/WallScreen';

type TabScreenProps = {
  /** Counts the presses on the garage tab while it is shown: each resets the garage. */
  garageResets: number;
};

/** All tabs but "Le", the first page, which is loaded with the app. */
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
