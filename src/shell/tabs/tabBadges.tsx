import type { ReactNode } from 'react';
import type { TabKey } from '@/navigation/routes';
import { GarageBadge } from './GarageBadge';
import { ParserStoreBadge } from './ParserStoreBadge';

/** What stands beside a tab's title that is not the logo's. */
export const tabBadges: Partial<Record<TabKey, () => ReactNode>> = {
  garage: () => <GarageBadge />,
  settings: () => <ParserStoreBadge />,
};
