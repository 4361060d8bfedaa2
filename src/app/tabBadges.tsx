import type { ReactNode } from 'react';
import type { TabKey } from '@/navigation/routes';
import { GarageBadge } from './GarageBadge';

/** What stands beside a tab's title; the logo tile has none. */
export const tabBadges: Partial<Record<TabKey, () => ReactNode>> = {
  garage: () => <GarageBadge />,
};
